import { whileShown } from '@/habits'
import { onShow, usePage } from '@/navigation'
import { setStatusBarText } from '@/platform/statusBar'
import { closePlayer } from '@/store/player'

/** A page that is black up to the clock. */
export const useDarkPage = () =>
  whileShown(() => {
    setStatusBarText('light')
    return () => setStatusBarText('dark')
  })

/** The same for videos, which bring their own sound. */
export function useVideoPage() {
  useDarkPage()
  onShow(closePlayer)
  usePage().options.adjustResize = true // the comment box stands on the keyboard
}
