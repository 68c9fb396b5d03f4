import { runWhilePageVisible } from '@/composables'
import { setStatusBarTextColor } from '@/platform/statusBar'

/** For a page with a dark top. While the page is visible, the text in the phone's status bar is light. */
export const useDarkPage = () =>
  runWhilePageVisible(() => {
    setStatusBarTextColor('light')
    return () => setStatusBarTextColor('dark')
  })
