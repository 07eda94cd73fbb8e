/*
 * Reads and checks the sign-up form. On submit enteredSignup() runs the rules in order, tells the
 * first fault and gives a record only if there is none. Before that, bindFieldChecks() reports on
 * single fields as they are left, and a parent's number fills in the user name. Both ways read
 * trimmed values through entered() and write to the same error line.
 */
import { byId } from "../../core/dom";
import { AT_ZOLVANE } from "../../edition/addresses";
import {
  ENTER_ALL_FIELDS,
  ENTER_FIRSTNAME,
  ENTER_GRADE,
  ENTER_PARENT_NAME,
  ENTER_PARENT_NUMBER,
  ENTER_USERNAME,
  ONLY_ALPHABETS_ALLOWED,
  PASSWORD_EMPTY,
  USER_EXIST_CHECK_ERROR,
  USER_MOBILE_ALREADY_REGISTERED,
  VALID_EMAIL,
  VALID_MOB_NUM,
  VALID_USERNAME,
} from "../../edition/messages";
import { SCHOOL_PROGRAM_BATCH } from "../../edition/words";
import { doesUserExist } from "../../services/user/account";
import { display_register_error, field, validateEmail, validateMobNumber } from "../../widgets/credentials";
import { textOnlyValidation } from "./profile-rules";
import type { SignupRecord } from "./registration";

type Field = "firstname" | "grade" | "parent_name" | "parent_num" | "parent_email" | "email" | "password";

const input = (name: Field): HTMLInputElement => field(`register_${name}`);
const entered = (name: Field): string => input(name).value.trim();
/**
 * The grade's value "0" stands for no choice, so a test for an empty text wouldn't find it.
 */
const hasGrade = (): boolean => entered("grade") !== "0";

interface Rule {
  isBroken(): boolean;
  text: string;
  focuses?: Field;
  /** What stands in the field goes too. */
  empties?: true;
}

function required(name: Field, text: string): Rule {
  return { isBroken: () => !entered(name), text, focuses: name };
}

function wellFormed(name: Field, isValid: (text: string) => boolean, text: string): Rule {
  // An empty field passes; where one is needed, a rule before this one has to say so. That keeps
  // parent_email optional.
  return { isBroken: () => entered(name) !== "" && !isValid(entered(name)), text, focuses: name, empties: true };
}

/**
 * The grade is left out because its unchosen value "0" isn't empty and would count as filled in;
 * hasGrade() covers it.
 */
const NEEDED: Field[] = ["firstname", "email", "password", "parent_name", "parent_num"];

/** The first one that is broken is told. */
const RULES: Rule[] = [
  { isBroken: () => !hasGrade() && !NEEDED.some(entered), text: ENTER_ALL_FIELDS, focuses: "firstname" },
  required("firstname", ENTER_FIRSTNAME),
  { isBroken: () => !textOnlyValidation(entered("firstname")), text: ONLY_ALPHABETS_ALLOWED },
  { isBroken: () => !hasGrade(), text: ENTER_GRADE, focuses: "grade" },
  required("parent_name", ENTER_PARENT_NAME),
  wellFormed("parent_name", textOnlyValidation, ONLY_ALPHABETS_ALLOWED),
  { isBroken: () => !entered("parent_num"), text: ENTER_PARENT_NUMBER },
  wellFormed("parent_num", validateMobNumber, VALID_MOB_NUM),
  required("email", ENTER_USERNAME),
  wellFormed("email", validateEmail, VALID_USERNAME),
  wellFormed("parent_email", validateEmail, VALID_EMAIL),
  required("password", PASSWORD_EMPTY),
];

/** What the form holds; nothing after telling what is wrong with it. */
export function enteredSignup(): SignupRecord | undefined {
  // An untouched form breaks several rules at once; the first in the list asks for all fields
  // instead of the first name alone.
  const broken = RULES.find((rule) => rule.isBroken());
  if (broken) {
    // A rule without focuses leaves faulty undefined, and the steps below then only show the text.
    const faulty = broken.focuses && input(broken.focuses);
    if (faulty && broken.empties) faulty.value = "";
    // The field that is left may have a text of its own; this one comes after it.
    faulty?.focus();
    display_register_error(broken.text);
    // The error line floats above the form, and must not hide the field.
    faulty?.scrollIntoView?.({ block: "nearest" });
    return undefined;
  }
  // The email field serves as user name and as email. The grade is sent as the chosen option's
  // text, while groups takes the option's value: value "11" gives "11, " followed by the batch.
  return {
    username: entered("email"),
    email: entered("email"),
    password: entered("password"),
    firstname: entered("firstname"),
    grade: byId<HTMLSelectElement>("register_grade")?.selectedOptions[0]?.text ?? "",
    groups: `${entered("grade")}, ${SCHOOL_PROGRAM_BATCH}`,
    parentname: entered("parent_name"),
    parentemail: entered("parent_email") || undefined,
    parentnumber: entered("parent_num"),
  };
}

/** Some fields tell their fault as soon as they are left. */
export function bindFieldChecks(): void {
  const check = (name: Field, faultOf: (name: Field) => string | false): void =>
    input(name).addEventListener("blur", ({ target }) => {
      // A field can lose focus because its view is being removed; isConnected keeps such a blur
      // from raising an error.
      const fault = target instanceof Element && target.isConnected && faultOf(name);
      if (fault) display_register_error(fault);
    });
  check("firstname", (name) => nameFault(name, ENTER_FIRSTNAME));
  check("parent_name", (name) => nameFault(name, ENTER_PARENT_NAME));
  // More than a check: it may also overwrite the email field.
  check("parent_num", (name) => proposeUsername(entered(name)));
  check("parent_email", (name) => entered(name) !== "" && !validateEmail(entered(name)) && VALID_EMAIL);
}

function nameFault(name: Field, blankText: string): string | false {
  // Only spaces are told as blank, while a field left truly empty stays silent until submit.
  if (!entered(name)) return input(name).value !== "" && blankText;
  return !textOnlyValidation(entered(name)) && ONLY_ALPHABETS_ALLOWED;
}

/** Makes a user name of the parent's number. Gives what there is to tell about it. */
function proposeUsername(number: string): string | false {
  // Returning here leaves the user name as it was; only a valid number leads to a question to the
  // portal.
  if (!validateMobNumber(number)) return number ? VALID_MOB_NUM : ENTER_PARENT_NUMBER;
  const name = number + AT_ZOLVANE;
  const exists = userExists(name);
  // A text means that the check itself failed, so nothing is proposed.
  if (typeof exists === "string") return exists;
  // A free number becomes the name itself. For a taken one an "a" goes in front, and the text
  // returned tells about the taken name; submitting checks the proposal again.
  input("email").value = exists ? `a${name}` : name;
  return exists && `Username ${name}${USER_MOBILE_ALREADY_REGISTERED}`;
}

/**
 * Gives true, false or the error text. The text is truthy as well, so callers must tell it apart
 * from true.
 */
export function userExists(username: string): boolean | typeof USER_EXIST_CHECK_ERROR {
  const answer = doesUserExist(JSON.stringify({ username }));
  return answer === USER_EXIST_CHECK_ERROR ? answer : answer === "true";
}
