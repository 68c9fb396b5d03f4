import { runWhilePageVisible } from '@/composables'
import { setStatusBarTextColor } from '@/platform/statusBar'

/** Makes the text in the phone's status bar light while the page is visible. For pages with a dark top. */
export const useDarkPage = () =>
  runWhilePageVisible(() => {
    setStatusBarTextColor('light')
    return () => setStatusBarTextColor('dark')
  })
