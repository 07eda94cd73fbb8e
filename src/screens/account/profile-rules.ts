/*
 * Checks the profile form's entries before they are sent. FIELDS ties each portal name to a
 * field's id, RULES lists the tests with their texts, and faultOf gives the first failure with the
 * field it belongs to.
 */
import {
  ENTER_ALL_FIELDS,
  ENTER_FIRSTNAME,
  ENTER_PARENT_NAME,
  ENTER_VALID_APT_NAME,
  ENTER_VALID_CENTER_NAME,
  ENTER_VALID_PINCODE,
  ENTER_VALID_SCHOOL_NAME,
  ONLY_ALPHABETS_ALLOWED,
  VALID_EMAIL,
} from "../../edition/messages";
import { validateEmail } from "../../widgets/credentials";

/** The portal's name of each thing that the form sends, to the id of its field. */
export const FIELDS = {
  first_name: "users_firstname",
  last_name: "users_lastname",
  mobile: "users_parent_number",
  address: "users_address",
  gender: "users_gender",
  parentname: "users_parent",
  parentemail: "users_parent_email",
  schoolname: "users_school",
  pincode: "users_pincode",
  centername: "users_center_name",
  apartmentname: "users_apartment",
};

export type Entries = Record<keyof typeof FIELDS, string>;

const isGiven = (text: string) => text !== "";
/**
 * The lookahead asks for at least one letter: "O'Neil" passes, "..." and "Anna 2" don't.
 */
export const textOnlyValidation = (text: string) => /^(?=.*\p{L})[\p{L}\p{M}\p{Join_Control}\s.'’-]+$/u.test(text);
/**
 * Digits, commas, ampersands and brackets are allowed too, and no letter is required: "12" passes.
 */
const textValidation = (text: string) => /^[\p{L}\p{M}\p{Join_Control}\p{Nd}\s.,'’&()-]+$/u.test(text);
const pincodeValidation = (text: string) => /^\d{6}$/.test(text);
const optional = (passes: (text: string) => boolean) => (text: string) => text === "" || passes(text);

/**
 * Order matters, since only the first broken rule is told: isGiven stands before the letter test,
 * so an empty name is called missing and not malformed.
 */
const RULES: [name: keyof Entries, passes: (text: string) => boolean, text: string][] = [
  ["first_name", isGiven, ENTER_FIRSTNAME],
  ["first_name", textOnlyValidation, ONLY_ALPHABETS_ALLOWED],
  ["last_name", optional(textOnlyValidation), ONLY_ALPHABETS_ALLOWED],
  ["parentname", isGiven, ENTER_PARENT_NAME],
  ["parentname", textOnlyValidation, ONLY_ALPHABETS_ALLOWED],
  ["parentemail", optional(validateEmail), VALID_EMAIL],
  ["schoolname", optional(textValidation), ENTER_VALID_SCHOOL_NAME],
  ["apartmentname", optional(textValidation), ENTER_VALID_APT_NAME],
  ["centername", optional(textValidation), ENTER_VALID_CENTER_NAME],
  ["pincode", optional(pincodeValidation), ENTER_VALID_PINCODE],
];

/** The first rule that the entries break: its text, and the field to mend. */
export function faultOf(entries: Entries): { id: string; text: string } | undefined {
  // Both names missing gets one common text; if only one is missing, its own rule below answers.
  if (!entries.first_name && !entries.parentname) return { id: FIELDS.first_name, text: ENTER_ALL_FIELDS };
  const broken = RULES.find(([name, passes]) => !passes(entries[name]));
  return broken && { id: FIELDS[broken[0]], text: broken[2] };
}
