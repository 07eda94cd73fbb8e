/** Records that the whole app shares, typed by what is read of them. Ids are texts. */

export interface UserRecord {
  uid: string;
  username: string;
  email: string;
  /** MD5 hex digest, never the password itself. */
  password?: string;
  groups?: string | string[];
  isloggedin?: boolean;
  /** The portal has ended the session: the next start asks to sign in again. */
  loginRequiredOnline?: boolean;
  loginRequiredOffline?: boolean;
  user_type?: ProductType;
  /** Role id to role name; 10 is "Trainer". */
  roles?: Record<string, string>;
  firstname?: string;
}

/** Where content comes from: downloaded files, the portal, or whichever has it. */
export type ProductType = "offline" | "online" | "hybrid";

export interface ProfileRecord {
  uid: string;
  name: string;
  mail: string;
  first_name?: string;
  last_name?: string;
  points?: number | string;
  /** Batch group id to the name of its programme. */
  user_programs?: Record<string, string>;
  profile_image?: string;
  parent_mail?: string;
  parent_name?: string;
  mobile?: string;
  grade?: string;
  birthday?: string;
  gender?: string;
  schoolname?: string;
  centername?: string;
  apartmentname?: string;
  address?: string;
  pincode?: string;
}
