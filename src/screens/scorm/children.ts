import type { ScormVersion } from "./values";

/** What the "_children" elements answer, by the name of what they stand under. */
export const CHILDREN: Record<ScormVersion, Partial<Record<string, string>>> = {
  "2004": {
    cmi: "_version,comments_from_learner,comments_from_lms,completion_status,credit,entry,exit,interactions,launch_data,learner_id,learner_name,learner_preference,location,max_time_allowed,mode,objectives,progress_measure,scaled_passing_score,score,session_time,success_status,suspend_data,time_limit_action,total_time",
    score: "max,raw,scaled,min",
    objectives: "progress_measure,completion_status,success_status,description,score,id",
    comments: "comment,timestamp,location",
    learner_preference: "audio_level,audio_captioning,delivery_speed,language",
    interactions:
      "id,type,objectives,timestamp,correct_responses,weighting,learner_response,result,latency,description",
  },
  "1.2": {
    cmi: "core,suspend_data,launch_data,comments,objectives,student_data,student_preference,interactions",
    core: "student_id,student_name,lesson_location,credit,lesson_status,entry,score,total_time,lesson_mode,exit,session_time",
    score: "raw,min,max",
    objectives: "id,score,status",
    student_data: "mastery_score,max_time_allowed,time_limit_action",
    student_preference: "audio,language,speed,text",
    interactions: "id,objectives,time,type,correct_responses,weighting,student_response,result,latency",
  },
};
