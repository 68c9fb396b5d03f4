import { computed } from 'vue'
import type { ZarvicContent } from '@/apis/records/programme'
import { useRequest } from '@/composables'
import { hasHomework } from '@/features/programme/contents'
import { loadLearningOverview } from '@/features/programme/learningOverview'
import { findLessonContent, type ZarvicRouteScope } from '@/features/programme/lookup'
import { onShow } from '@/navigation'

/**
 * Returns `content` with the latest status of its homework. The status may have changed when the student returns from
 * the page for writing homework.
 */
export function useHomeworkContent(scope: ZarvicRouteScope, content: ZarvicContent, isLessonShown: () => boolean) {
  async function loadContent() {
    const overview = await loadLearningOverview(scope.activityId)
    return findLessonContent(overview, scope)
  }
  const { data: latestContent, reload } = useRequest(loadContent, { immediate: false }) // At first, `content` is new.
  onShow(() => {
    if (isLessonShown() && hasHomework(content)) void reload()
  })

  return computed((): ZarvicContent => {
    const { homeworkStatus } = latestContent.value ?? content
    return { ...content, homeworkStatus }
  })
}
