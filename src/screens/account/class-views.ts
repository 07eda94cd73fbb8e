/*
 * Lets a new student pick a class and, where the class has several streams, one of those, and then
 * starts the registration. The class list is fetched whenever the class screen is drawn, and a
 * chosen class hands its streams on as the parameter of the next screen. Both screens end in
 * `register`, which leaves the choice in the controller's variables. Back leads from the streams
 * to the classes and from there to the registration form.
 */
import "./templates/class.hbs";
import "./templates/streams.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { whenTapped } from "../../core/dom";
import { readReply } from "../../core/portal";
import { withProgress } from "../../core/progress";
import { STATIC_SERVER } from "../../edition/addresses";
import { edition } from "../../edition/edition";
import { INTERNET_ERROR } from "../../edition/messages";
import { EntranceView } from "./entrance-view";
import { registerUser } from "./registration";

interface Choice {
  title: string;
  /** Its picture's name in the folder of the list. */
  image: string;
  /** What the registration sends as the user's groups. */
  groups: string;
}

interface Stream extends Choice {
  streamtitle: string;
}

export interface SchoolClass extends Choice {
  streams: Stream[];
}

const FOLDER = `${STATIC_SERVER}/mobiledata/`;

/** A new student chooses his class. */
export class ClassView extends EntranceView {
  override renderContent(): void {
    if (!Platform.getNetworkState()) {
      this.refuse(INTERNET_ERROR);
      return;
    }
    const { status, data } = readReply<{ classes?: SchoolClass[] }>(Platform.makeHttpGetCall(`${FOLDER}class.json`));
    if (status !== 200) {
      console.log("Empty JSON data");
      this.refuse(
        `Something went wrong. Please try again later or contact ${edition.CLIENT_NAME} support for further assistance.`,
      );
      return;
    }
    // A successful reply without a list draws an empty screen instead of failing.
    const classes = data?.classes ?? [];
    this.drawEntrance("class", { choices: classes, folder: FOLDER });
    whenPicked(classes, ({ streams, groups }) => {
      // With one stream or none there is nothing more to ask: the class's own groups are
      // registered, along with the single stream's title or "".
      if (streams.length > 1) CONTROLLER.loadView("Streams", streams);
      else register(groups, streams[0]?.streamtitle ?? "");
    });
  }

  /**
   * Nothing has been drawn yet when this runs, so after the message it goes back to the form.
   */
  private refuse(message: string): void {
    alert(message);
    this.onBack();
  }

  override onBack(): void {
    CONTROLLER.loadView("Register");
  }
}

/** The streams of a class that has several. */
export class StreamsView extends EntranceView<Stream[]> {
  override renderContent(streams: Stream[]): void {
    this.drawEntrance("streams", { choices: streams, folder: FOLDER });
    whenPicked(streams, ({ groups, streamtitle }) => register(groups, streamtitle));
  }

  override onBack(): void {
    CONTROLLER.loadView("Class");
  }
}

/**
 * The tapped element is matched to its choice by title, so titles must be unique within a list: of
 * two equal ones the first is taken. A title that matches none is ignored.
 */
function whenPicked<C extends Choice>(choices: C[], run: (choice: C) => void): void {
  whenTapped(".class_choice", ({ dataset }) => {
    const choice = choices.find(({ title }) => title === dataset.title);
    if (choice) run(choice);
  });
}

function register(usergroups: string, userstream: string): void {
  // Set before `registerUser` starts, because it is handed no choice as an argument.
  CONTROLLER.setVariables({ usergroups, userstream });
  withProgress("Loading", registerUser);
}
