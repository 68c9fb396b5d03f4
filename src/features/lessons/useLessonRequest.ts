import { watch } from 'vue'
import { isRejection, requireData } from '@/apis/http'
import { usePageTimeout, useRequest } from '@/composables'
import { useRedirect } from '@/composables/useRedirect'
import { switchTab } from '@/navigation'
import type { LessonContext, LessonKind, LessonRecord } from './kinds/lessonKind'

/**
 * Loads a lesson. If the user may not see the lesson, another page opens. After a network error the page stays open, so
 * that the user can try again.
 */
export function useLessonRequest<R extends LessonRecord>(
  kind: LessonKind<R>,
  context: LessonContext<R>,
  /** With `false`, nothing is loaded before the first `reload`. */
  shouldLoad: boolean,
) {
  const redirect = useRedirect()
  const runLater = usePageTimeout()

  const request = useRequest(
    async () => {
      const record = requireData(await kind.load(context))
      const redirectTarget = kind.getRedirect?.(record)
      if (redirectTarget) throw redirect(redirectTarget)
      if (!record.shelves) throw redirect(kind.withdrawnNotice)
      return record
    },
    { immediate: shouldLoad },
  )

  watch(request.error, (error) => {
    const opensHome = isRejection(error) && kind.opensHomeOnRejection?.(error.code!)
    // The user has time to read the server's message before.
    if (opensHome) runLater(kind.withdrawnNotice.delayMs, () => switchTab('pages/index/Index'))
  })
  return request
}
