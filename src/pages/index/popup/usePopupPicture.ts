import { shallowRef, watch } from 'vue'
import { reportPopupEvent } from '@/apis/start'
import type { PopupPicture } from '@/apis/records/home'
import { getPictureUrl } from '@/config'
import { storage } from '@/platform/storage'
import { createPopupAnalytics, type PopupDisplay } from './analytics'
import { choosePopup, ensureLaunchCount } from './choosePopup'
import { hasPopupLink, openPopupLink } from './openPopupLink'

interface PopupPictureOptions {
  getPictures(): PopupPicture[]
  /** Changes with each response of the server. Then another picture may be shown. */
  getLoadCount(): number
  /** Something more important is shown. No picture is chosen until this is over. */
  isBlocked(): boolean
}

/** Decides which pop-up picture the home tab shows, and tells the server about it. */
export function usePopupPicture({ getPictures, getLoadCount, isBlocked }: PopupPictureOptions) {
  const analytics = createPopupAnalytics({
    storage,
    report: (event) => reportPopupEvent({ ...event }, { ignoreToast: true }),
  })
  ensureLaunchCount()
  void analytics.flushQueue()

  const shownPopup = shallowRef<{ popup: PopupPicture; display: PopupDisplay }>()
  /** Pictures that could not be loaded. They are tried again after the next response. */
  const failedIds = new Set<number>()
  /** While a picture is loading, another one may be chosen. Only the latest choice is shown. */
  let latestChoiceId = 0

  /** Loads the next picture, and shows it as soon as it is complete. */
  function showNextPicture() {
    const choiceId = ++latestChoiceId
    const pictures = getPictures()
    if (isBlocked() || !pictures.length) return
    const choice = choosePopup(pictures, failedIds)
    if (!choice) return
    const { popup, markAsShown } = choice
    const image = new Image()
    image.onload = () => {
      if (isBlocked() || choiceId !== latestChoiceId) return
      const display = analytics.createDisplay(popup.id)
      markAsShown()
      shownPopup.value = { popup, display }
      void analytics.reportShow(display)
    }
    image.onerror = () => {
      failedIds.add(popup.id)
      if (choiceId === latestChoiceId) showNextPicture()
    }
    image.src = getPictureUrl(popup.image)
  }
  watch(
    () => [getLoadCount(), isBlocked()],
    () => {
      failedIds.clear()
      showNextPicture()
    },
    { immediate: true },
  )

  function close() {
    shownPopup.value = undefined
  }

  return {
    shownPopup,
    close,
    /** Opens what the picture links to. Pictures without a link stay open. */
    openLink() {
      if (!shownPopup.value) return
      const { popup, display } = shownPopup.value
      void analytics.reportClick(display)
      if (!hasPopupLink(popup)) return
      close()
      void openPopupLink(popup)
    },
  }
}
