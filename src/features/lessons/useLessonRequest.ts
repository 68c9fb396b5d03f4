import { watch } from 'vue'
import { isRejection, requireData } from '@/apis/http'
import { usePageTimeout, useRequest } from '@/composables'
import { useRedirect } from '@/composables/useRedirect'
import { switchTab } from '@/navigation'
import type { LessonContext, LessonKind, LessonRecord } from './kinds/lessonKind'

/**
 * Loads a lesson. If the user can't see it, the page closes. After a network error it stays, so that the user can try
 * again.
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
      const target = kind.getRedirect?.(record)
      if (target) throw redirect(target)
      if (!record.shelves) throw redirect(kind.withdrawn)
      return record
    },
    { immediate },
  )
  watch(request.error, (error) => {
    if (!isRejection(error) || !kind.leavesOnRejection?.(error.code!)) return
    runLater(kind.withdrawn.delayMs, () => switchTab('pages/index/Index'))
  })
  return request
}
