/*
 * Gives the school's groups fixed ids and builds one record for each. The ids are exported apart
 * from the records, so that other tables, such as the programmes for new students, can name a
 * group by its constant.
 */
import type { Group } from "./types";

export const MATHS = "11";
export const SCIENCE = "12";
export const COMMON = "13";
export const TUESDAY_CLASS = "14";
export const SCIENCE_CLUB = "15";
export const SATURDAY_CLUB = "16";
export const JUNIORS = "17";
export const FREEMIUM = "140001";

const group = (nid: string, type: Group["type"], title: string, description: string): Group => ({
  nid,
  type,
  title,
  display_name: title,
  status: "1",
  description,
});

/**
 * Content groups stand for subjects, user groups for classes. An intake programme pairs one of
 * each, as MATHS with TUESDAY_CLASS.
 */
export const groups: Group[] = [
  group(MATHS, "content", "Maths", "Shapes, numbers and data"),
  group(SCIENCE, "content", "Science", "Our planet and what lives on it"),
  group(COMMON, "content", "Common Tests", "Olympiads and games for the whole school"),
  group(JUNIORS, "content", "Junior Maths", "Maths for the class below"),
  group(FREEMIUM, "content", "Freemium", "Practice that costs nothing"),
  group(TUESDAY_CLASS, "user", "Tuesday Class", "Maths with Anna Novak, every Tuesday at four"),
  group(SCIENCE_CLUB, "user", "Science Club", "Experiments on Thursday afternoon"),
  group(SATURDAY_CLUB, "user", "Saturday Science", "Science for the youngest, on Saturday morning"),
];
