import { whilePageVisible } from '@/composables'
import { onShow, usePage } from '@/navigation'
import { setStatusBarTextColor } from '@/platform/statusBar'
import { closePlayer } from '@/store/player'

/** For a page that is dark up to its top: the text of the phone's status bar becomes light while the page is visible. */
export const useDarkPage = () =>
  whilePageVisible(() => {
    setStatusBarTextColor('light')
    return () => setStatusBarTextColor('dark')
  })

/** For a dark page that plays short videos. It closes the audio player, because the videos have sound themselves. */
export function useVideoPage() {
  useDarkPage()
  onShow(closePlayer)
  // So that the text field for comments stays above the keyboard.
  usePage().options.shrinksForKeyboard = true
}
