import type { Query } from "../../../core/portal";
import { state } from "../../../core/state";
import { type Failure, AskanExpertService as FirstService } from "../askan-expert-service";

/** The second forum names the user in every query, and leaves the words for a rejected post to its screens. */
export class AskanExpertService extends FirstService {
  protected override user(): Query {
    return { uid: state.OBJECT_USER_ID };
  }

  protected override refusal(status: number): Failure {
    return status;
  }
}
