import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalAddress } from "../../core/portal";
import { state } from "../../core/state";
import { OBJECT_PRESET } from "../../edition/words";
import type { Id } from "../../host/contract";

/** For an edition that keeps nothing on the phone: the portal's replies as they come. */
export class OnlineResourceService {
  getBreaksDataForResource(resourceid: Id): string | undefined {
    const query = { clip_id: resourceid, uid: state.OBJECT_USER_ID, auth: AUTH_ENABLED, preset: OBJECT_PRESET };
    return guarded("getBreaksDataForResource", () =>
      Platform.makeHttpGetCall(portalAddress("/api/getclippingbreaks", query)),
    );
  }
}
