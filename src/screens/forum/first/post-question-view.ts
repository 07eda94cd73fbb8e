/*
 * Lets the user write a new question: it gives the form the skills on offer and posts what the
 * form hands over. A successful post shows a message and leaves for the list by the same way as
 * the back button; after a failure neither happens.
 */
import { CONTROLLER } from "../../../core/controller";
import { state } from "../../../core/state";
import { storedRecord } from "../../../core/store";
import { POST_QUESTION, QUESTION_POSTED } from "../../../edition/messages";
import { getContentGroup } from "../../../services/catalog/groups";
import { AskanExpertView } from "../askan-expert-view";
import { postQuestion } from "../posting";
import { drawQuestionForm } from "../question-form";
import { getCoursesforCategory, subscribedOnly } from "../skills";
import { offeredSkills } from "./offer";

/** A new question. It belongs to the content group of its sub-skill. */
export class PostQuestionView extends AskanExpertView {
  override getTitle(): string {
    return POST_QUESTION;
  }

  override renderContent(): void {
    drawQuestionForm({
      skills: offeredSkills(),
      subskillsOf: ({ nid }) => subscribedOnly(nid, getCoursesforCategory(nid, state.OBJECT_USER_GROUPS)),
      post: (question) => {
        // `postQuestion` calls this only when the post is being sent. A sub-skill without a
        // content group gives "".
        const group = (): string => getContentGroup(storedRecord("subskill", question.cid)) ?? "";
        postQuestion(question, group, () => {
          Platform.showMessage(QUESTION_POSTED);
          this.onBack();
        });
      },
    });
  }

  override onBack(): void {
    CONTROLLER.loadView("ForumTopics");
  }
}
