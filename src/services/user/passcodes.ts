import { guarded } from "../../core/log";
import {
  AUTH_ENABLED,
  type PortalAnswer,
  portalPost,
  portalPostInBackground,
  type Query,
  RawBody,
} from "../../core/portal";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import {
  EMAIL_ID_DOES_NOT_EXIST_MESSAGE,
  ERROR_MESSAGE,
  INCORRECT_PASSCODE,
  INTERNET_ERROR,
  INVALID_MOBILE_NUMBER_MESSAGE,
  MOBILE_NO_ALREADY_EXIST,
  MOBILE_NO_ASSOCIATED_WITH_MULTIPLE_ACC_MESSAGE,
  MOBILE_NO_NOT_VERIFIED_MESSAGE,
  OTP_DOES_NOT_MATCH_MESSAGE,
  OTP_EXPIRED_MESSAGE,
  PASSCODE_EXPIRED,
  PASSCODE_GENERATE_ERROR,
  USER_DOESNT_EXIST,
  USER_HAS_BLOCKED_MESSAGE,
  USER_HAS_MORE_THEN_ONE_EMAIL_ID_MESSAGE,
} from "../../edition/messages";

/** What each status of a refusal tells the user. */
type Refusals = Record<number, string>;

/** The portal's word, the text of its refusal, or nothing without a network. */
type Result<T> = T | string | undefined;

interface PasscodeGrant {
  passcode: string;
  username: string;
}

interface PasscodeHolder {
  passcode: string;
  email: string;
}

/** Asks for a teacher's passcode. `body` is JSON text; with a callback the page goes on meanwhile. */
export function generatePasscode(
  body: string,
  callback?: (result?: Result<PasscodeGrant>) => void,
): Result<PasscodeGrant> {
  return guarded("generatePasscode", () =>
    ask<PasscodeGrant, PasscodeGrant>(
      {
        name: "onAsyncGeneratePasscodeComplete",
        path: "/api/2.0/user/passcode/generate",
        body: callback ? new RawBody(body) : body,
        refusals: { 401: PASSCODE_GENERATE_ERROR, 404: USER_DOESNT_EXIST },
        read: (grant) => grant,
      },
      callback,
    ),
  );
}

/** Asks whose passcode this is; as `generatePasscode`. */
export function verifyPasscode(
  body: string,
  callback?: (result?: Result<PasscodeHolder>) => void,
): Result<PasscodeHolder> {
  return guarded("verifyPasscode", () =>
    ask<PasscodeHolder[], PasscodeHolder>(
      {
        name: "onAsyncVerifyPasscodeComplete",
        path: "/api/2.0/user/passcode/verify",
        query: { auth: AUTH_ENABLED },
        body: new RawBody(body),
        refusals: { 401: INCORRECT_PASSCODE, 410: PASSCODE_EXPIRED },
        read: (holders) => holders[0],
      },
      callback,
    ),
  );
}

interface PasscodeRequest<Data, T> {
  /** The global that gets a reply in the background. */
  name: string;
  path: string;
  query?: Query;
  body: string | RawBody;
  refusals: Refusals;
  read(data: Data): T | undefined;
}

function ask<Data, T extends { passcode: string }>(
  { name, path, query = {}, body, refusals, read }: PasscodeRequest<Data, T>,
  callback?: (result?: Result<T>) => void,
): Result<T> {
  const result = (answer: PortalAnswer<Data>): Result<T> => {
    const { status, data } = orSignIn(answer);
    if (status !== 200) return refusals[status] ?? ERROR_MESSAGE;
    const found = data ? read(data) : undefined;
    return found?.passcode ? found : ERROR_MESSAGE;
  };
  if (!Platform.getNetworkState()) callback?.();
  else if (callback) portalPostInBackground<Data>(name, path, query, body, (answer) => callback(result(answer)));
  else return result(portalPost(path, query, body));
  return undefined;
}

interface OtpResult {
  status: number;
  /** What the portal says of a new code, or the text of a refusal. */
  data?: unknown;
}

const NUMBER_REFUSALS: Refusals = { 406: MOBILE_NO_ALREADY_EXIST, 409: MOBILE_NO_ASSOCIATED_WITH_MULTIPLE_ACC_MESSAGE };

/** Has a one-time code sent to a mobile number. `body` is JSON text. A 403 is about the account, not the session. */
export function generateOtp(body: string): Result<OtpResult> {
  return guarded("generateOtp", () =>
    askAboutCode("/api/generate/otp", body, {
      ...NUMBER_REFUSALS,
      401: USER_HAS_BLOCKED_MESSAGE,
      403: USER_HAS_MORE_THEN_ONE_EMAIL_ID_MESSAGE,
      404: EMAIL_ID_DOES_NOT_EXIST_MESSAGE,
      405: MOBILE_NO_NOT_VERIFIED_MESSAGE,
      411: INVALID_MOBILE_NUMBER_MESSAGE,
    }),
  );
}

export function validateOtp(body: string): Result<OtpResult> {
  return guarded("validateOtp", () => {
    const refusals = { ...NUMBER_REFUSALS, 401: OTP_DOES_NOT_MATCH_MESSAGE, 403: OTP_EXPIRED_MESSAGE };
    const result = askAboutCode("/api/validate/otp", body, refusals);
    return typeof result === "object" && result.status === 200 ? { status: 200 } : result;
  });
}

function askAboutCode(path: string, body: string, refusals: Refusals): OtpResult | string {
  if (!Platform.getNetworkState()) return INTERNET_ERROR;
  const { status, data } = portalPost(path, { uid: state.OBJECT_USER_ID }, JSON.parse(body));
  return { status, data: status === 200 ? data : (refusals[status] ?? ERROR_MESSAGE) };
}
