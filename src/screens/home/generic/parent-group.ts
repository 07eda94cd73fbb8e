import { state } from "../../../core/state";
import { storedRecord } from "../../../core/store";
import { edition } from "../../../edition/edition";
import { type CarouselImage, HOMEPAGEDATA } from "../../../edition/home";

/** The key of the first of the user's groups whose title holds one of the edition's markers. */
function getUserParentGroupTitle(): string | undefined {
  return state.OBJECT_USER_GROUPS.map((id) => {
    const title = storedRecord("group", id)?.title.toLowerCase();
    return edition.PARENT_GROUPS?.find(({ marker }) => title?.includes(marker))?.key;
  }).find(Boolean);
}

function defaultKey(): string {
  return edition.PARENT_GROUPS?.[1]?.key ?? "";
}

export function hasOwnParentGroup(): boolean {
  return (getUserParentGroupTitle() ?? defaultKey()) !== defaultKey();
}

/** The pictures of the user's parent group. Only the default group has the sixth and the seventh. */
export function getCaurouselImagesOnGroups(): CarouselImage[] {
  const images = HOMEPAGEDATA.carousel_images;
  const key = getUserParentGroupTitle() ?? defaultKey();
  return (key === defaultKey() ? images : images.filter((_, index) => index !== 5 && index !== 6)).map((image) => ({
    ...image,
    icon: image.icon.replace("groupName", key),
  }));
}
