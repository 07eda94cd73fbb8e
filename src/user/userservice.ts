import { saveUser } from "./records";
import { logout } from "./session";

/** The "User" service: the signed-in user, the session and the account. Each operation lives in the module of its subject. */
export class MobileUserService {
  saveUser = saveUser;
  logout = logout;
}
