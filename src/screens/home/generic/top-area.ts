import "./templates/homepage_top.hbs";
import { CONTROLLER } from "../../../core/controller";
import { whenTapped } from "../../../core/dom";
import { logFailure } from "../../../core/log";
import { paint } from "../../../core/progress";
import { renderTemplate } from "../../../core/templates";
import { edition } from "../../../edition/edition";
import { HOMEPAGEDATA } from "../../../edition/home";
import { switches } from "../../../edition/switches";
import { startCarousel } from "../../../widgets/carousel";
import { getCaurouselImagesOnGroups } from "./parent-group";

/** Draws a banner, a carousel or a video above the tiles. */
export function showTopArea(): void {
  if (switches.TOP_CONTENT_NETWORK_CHECK === "true" && !Platform.getNetworkState()) return;
  const { top_content_mode, image, carousel_images, homepage_poster_img_exist } = HOMEPAGEDATA;
  const context = {
    image: { image },
    carousel: { slides: edition.PROJECT_TITLE === "sorvanta" ? getCaurouselImagesOnGroups() : carousel_images },
    video: { video: true, poster: homepage_poster_img_exist === "true" && edition.HOMEPAGE_VIDEO_POSTER_IMAGE },
  };
  renderTemplate("homepage_top", context[top_content_mode], "#homepage_top", true);
  initCarousel();
  whenTapped("#homepage_video_image, #homepage_video_loader", playVideo);
}

function initCarousel(): void {
  startCarousel("#homepage_carousel", {
    autoplay: true,
    onTap(slide) {
      if (slide === 1 && edition.TREVANE_SUPPORT_NO) Platform.makeCall(edition.TREVANE_SUPPORT_NO);
      if (slide === 2) CONTROLLER.loadView("StudyLive");
    },
  });
}

/** The player's code arrives with the first tap. */
async function playVideo(cover: HTMLElement): Promise<void> {
  cover.classList.add("loading");
  try {
    const [{ showHomePageVideo }] = await Promise.all([import("./video"), paint()]);
    if (cover.isConnected) showHomePageVideo();
  } catch (failure) {
    logFailure("showHomePageVideo", failure);
  } finally {
    cover.classList.remove("loading");
  }
}
