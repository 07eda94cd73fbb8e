import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalAddress, readReply } from "../../core/portal";
import type { ProductRecord } from "../../core/records";
import { state } from "../../core/state";
import { saveRecord, storedRecord } from "../../core/store";

/**
 * What the user has bought: a list, "" when there is nothing, else what went wrong. The list is stored unless the
 * phone's database is still to come.
 */
export function downloadUserProducts(): ProductRecord[] | string | undefined {
  return guarded("downloadUserProducts", () => {
    const address = portalAddress("/api/getuserproducts", { uid: state.OBJECT_USER_ID, auth: AUTH_ENABLED });
    const reply = Platform.makeHttpGetCall(address);
    if (!reply) {
      console.log("Empty JSON data");
      return undefined;
    }
    const { status, data, text } = readReply<ProductRecord[]>(reply);
    if (status === 403) return "access forbidden";
    if (status === 401) return "subscription error";
    if (status !== 200) return "error";
    if (["", "null"].includes(text.trim())) return "";
    if (!Array.isArray(data)) throw new Error("the reply holds no products");
    if (state.DATABASE_DOWNLOADED) saveRecord("userproducts", state.OBJECT_USER_ID, data);
    return data;
  });
}

/** What the user has bought, the main product first; "" when nothing is stored. */
export function getUserProducts(uid: string): ProductRecord[] | "" | undefined {
  return guarded("getUserProducts", () => storedRecord("userproducts", uid) ?? "");
}
