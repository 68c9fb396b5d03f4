import { onScopeDispose, shallowRef, watch } from 'vue'
import { reportPopupEvent } from '@/apis/start'
import type { PopupPicture } from '@/apis/records/home'
import { getPictureUrl } from '@/config'
import { storage } from '@/platform/storage'
import { createPopupAnalytics, type PopupDisplay } from './analytics'
import { choosePopup, ensureLaunchCount } from './choosePopup'
import { hasPopupLink, openPopupLink } from './openPopupLink'

interface PopupPictureOptions {
  /** The pictures that the server has sent. Empty until it has responded. */
  getPictures(): PopupPicture[]
  /** Increases whenever the home tab has loaded its content. Then another picture may be shown. */
  getFeedLoadCount(): number
  /** Whether something more important is shown. Until this is over, no picture is chosen. */
  isBlocked(): boolean
}

/** Decides which pop-up picture the home tab shows, and reports to the server which ones the user sees and taps. */
export function usePopupPicture({ getPictures, getFeedLoadCount, isBlocked }: PopupPictureOptions) {
  const analytics = createPopupAnalytics({
    storage,
    report: (event) => reportPopupEvent(event, { ignoreToast: true }),
  })
  ensureLaunchCount()
  void analytics.flushQueue()

  /** The picture on the screen, and the record of its appearance for the analytics. */
  const shownPopup = shallowRef<{ popup: PopupPicture; display: PopupDisplay }>()
  /** Pictures that could not be loaded. They are tried again when the home tab has loaded its content again. */
  const failedIds = new Set<number>()
  /** The picture that will be shown once it has loaded. Any other picture that is still loading is ignored. */
  let nextImage: HTMLImageElement | undefined

  /** Loads the next picture, and shows it as soon as it is complete. It then replaces the one on the screen. */
  function showNextPicture() {
    nextImage = undefined
    const pictures = getPictures()
    // Without pictures from the server, `choosePopup` would return those that are stored on the phone.
    if (isBlocked() || !pictures.length) return
    const choice = choosePopup(pictures, failedIds)
    if (!choice) return
    const { popup, markAsShown } = choice
    const image = new Image()
    nextImage = image
    image.onload = () => {
      if (image !== nextImage) return
      const display = analytics.createDisplay(popup.id)
      markAsShown()
      shownPopup.value = { popup, display }
      void analytics.reportShow(display)
    }
    image.onerror = () => {
      failedIds.add(popup.id)
      if (image === nextImage) showNextPicture()
    }
    image.src = getPictureUrl(popup.image)
  }

  watch(
    [getFeedLoadCount, isBlocked],
    () => {
      failedIds.clear()
      showNextPicture()
    },
    { immediate: true },
  )
  // A picture that is still loading when the home tab closes must not count as shown.
  onScopeDispose(() => {
    nextImage = undefined
  })

  function close() {
    shownPopup.value = undefined
  }

  /** Reports the tap, and opens what the picture links to. Pictures without a link stay open. */
  function onPictureTap() {
    if (!shownPopup.value) return
    const { popup, display } = shownPopup.value
    void analytics.reportClick(display)
    if (!hasPopupLink(popup)) return
    close()
    void openPopupLink(popup)
  }

  return { shownPopup, close, onPictureTap }
}
