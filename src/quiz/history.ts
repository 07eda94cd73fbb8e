import { getSyncedServerTime } from "../core/clock";
import { CONTROLLER } from "../core/controller";
import { type QuizResource, state } from "../core/state";
import { OBJECT_QUIZ } from "../edition/words";
import { addOrUpdateVideoViewHistory } from "../files/history";
import type { VideoViewHistoryRecord } from "../host/contract";

/** Notes that a quiz which a workout holds was opened. */
export function noteQuizOpened(): void {
  const workout = state.QUIZ_RESOURCE_PARAMS;
  if (workout) note(workout, {});
}

/** Notes that it was taken to its end, once for each opening. */
export function noteQuizCompleted(): void {
  const workout = state.QUIZ_RESOURCE_PARAMS;
  const opened = state.OBJECT_VIDEO_DETAILS;
  if (workout && opened && Number(opened.endtime) === 0) note(workout, { duration: 2, starttime: opened.starttime });
}

function note(workout: QuizResource, values: Partial<VideoViewHistoryRecord>): void {
  const now = String(Math.floor(getSyncedServerTime() / 1000));
  const record: VideoViewHistoryRecord = {
    totalduration: 2,
    duration: 1,
    count: "1",
    timestamp: "",
    updatedtime: "",
    createdtime: "",
    uid: state.OBJECT_USER_ID,
    resourceid: CONTROLLER.getVariable("activeresourceid") ?? workout.resourceid,
    starttime: now,
    endtime: values.duration ? now : "0",
    agent: "mobile",
    courseid: workout.courseid,
    groupid: workout.groupid,
    categoryid: workout.catid,
    chapterid: workout.chapterid,
    session: `${state.OBJECT_USER_ID}-${now}`,
    type: OBJECT_QUIZ,
    ...values,
  };
  const viewmode = CONTROLLER.getVariable<number>("resourcevvhmode");
  state.OBJECT_VIDEO_DETAILS = { ...record, viewmode };
  const sent = values.duration ? state.OBJECT_VIDEO_DETAILS : record;
  addOrUpdateVideoViewHistory(JSON.stringify(sent), workout);
}
