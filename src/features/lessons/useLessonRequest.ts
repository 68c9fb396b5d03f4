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
  immediate?: boolean,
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
    { immediate },
  )

  // The page shows the server's message before the home tab opens.
  watch(request.error, (error) => {
    if (!isRejection(error) || !kind.leavesOnRejection?.(error.code!)) return
    runLater(kind.withdrawnNotice.delayMs, () => switchTab('pages/index/Index'))
  })
  return request
}
