/** Features that an edition turns on and off. A missing one has a meaning of its own, told beside it. */
export const switches = {
  /** Missing: completion is counted over all groups. */
  GET_VVH_BY_USER_GROUPS: undefined as string | undefined,
  /** "true": a download from the network brings the sections of videos too. */
  VIDEO_INDEX_ENABLED: undefined as string | undefined,
  /** Earlier material comes first where the content asks for it. */
  SEQUENTIAL_LEARNING_ENABLED: true,
  /** "true": a student sees only the workouts that his content groups reach. */
  CHECK_CONTENT_BELONGS_TO_USERGROUPS: "false",
  /** "true": batches of students are not offered as groups. */
  SHOW_ONLY_CONTENT_GROUPS: "true",
  /** "true": groups carry their display names. Missing: the first two words of their titles. */
  SHOW_GROUP_DISPLAY_NAME: undefined as string | undefined,
  /** Ids of the groups among which a student of several chooses his class. */
  MAIN_GROUPS: undefined as string[] | undefined,
  /** Missing or "false": a subscribed sub-skill alone doesn't open its skill. */
  PRODUCT_SUBSCRIPTION: "false" as string | undefined,
  /** "true": skills show without any subscription. */
  SHOW_UNSUBSCRIBED_CATEGORIES: undefined as string | undefined,
  /** "true": items in other languages than the student's aren't downloaded. */
  ENABLE_LANG_SUPPORT: undefined as string | undefined,
  /** "true": a message refuses items outside the subscriptions, else a preview of videos is shown. */
  SHOW_UNSUBSCRIBED_RES_MESSAGE: "true",
  /** Set: such videos have no preview. */
  HIDE_UNSUBSCRIBED_RESOURCE: undefined as string | undefined,
};
