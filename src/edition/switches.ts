/** Features that an edition turns on and off. A missing one has a meaning of its own, told beside it. */
export const switches = {
  /** Missing: completion is counted over all groups. */
  GET_VVH_BY_USER_GROUPS: undefined as string | undefined,
  /** "true": a download from the network brings the sections of videos too. */
  VIDEO_INDEX_ENABLED: undefined as string | undefined,
};
