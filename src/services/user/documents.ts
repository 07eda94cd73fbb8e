import { exposeToHost } from "../../core/expose";
import { guarded } from "../../core/log";
import { makeAsyncTaskCall, readReply } from "../../core/portal";
import { APP_BANNER_JSON_URL, VESQUO_SOLUTION_JSON_URL } from "../../edition/addresses";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";

// JSON documents that lie outside the portal's API. A text in their place tells what went wrong.

export function getBannersInfo(callback: (banners: unknown) => void): string | undefined {
  return guarded("getBannersInfo", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    exposeToHost({ onAsyncGetBannersInfoComplete: (reply: unknown) => callback(documentOf(reply, [200])) });
    makeAsyncTaskCall("", "", APP_BANNER_JSON_URL, "get", "false", "onAsyncGetBannersInfoComplete");
    return undefined;
  });
}

/** The solutions of the test series. */
export function getVesquoSolutionInfo(): unknown {
  return guarded("getVesquoSolutionInfo", () =>
    Platform.getNetworkState()
      ? documentOf(Platform.makeHttpGetCall(VESQUO_SOLUTION_JSON_URL), [200, 201])
      : INTERNET_ERROR,
  );
}

function documentOf(reply: unknown, good: number[]): unknown {
  const { status, data } = readReply(reply);
  return (good.includes(status) && data) || ERROR_MESSAGE;
}
