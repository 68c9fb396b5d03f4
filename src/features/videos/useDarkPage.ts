import { runWhilePageVisible } from '@/composables'
import { onShow, usePage } from '@/navigation'
import { setStatusBarTextColor } from '@/platform/statusBar'
import { closePlayer } from '@/store/player'

/** For a page with a dark top. While the page is visible, the text in the phone's status bar is light. */
export const useDarkPage = () =>
  runWhilePageVisible(() => {
    setStatusBarTextColor('light')
    return () => setStatusBarTextColor('dark')
  })

/** For a dark page that plays short videos. Closes the audio player, because the videos have sound themselves. */
export function useVideoPage() {
  useDarkPage()
  onShow(closePlayer)
  // Otherwise the keyboard would cover the text field for comments.
  usePage().options.shrinksForKeyboard = true
}
