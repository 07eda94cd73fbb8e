import { state } from "../../core/state";

/** Never ends when the user has left by then: the phone keeps his events until he is back. */
export function pauseForUser(milliseconds: number): Promise<void> {
  const uid = state.OBJECT_USER_ID;
  return new Promise((goOn) => setTimeout(() => uid && uid === state.OBJECT_USER_ID && goOn(), milliseconds));
}
