import { computed, watch, type Ref } from 'vue'
import { useRequest } from '@/composables'
import { getZarvicLicense } from '@/features/programme/license'
import { onReturn } from '@/navigation'
import type { ExamScope, ZarvicExamView } from './paper'

/**
 * Loads the student's license whenever the page shows a result, because the student may just have earned it. Returns
 * `undefined` until it has loaded, and if that fails. `scope` is `null` if the link to the page is invalid. Then there
 * is never a result.
 */
export function useExamLicense(scope: ExamScope | null, exam: Readonly<Ref<ZarvicExamView | undefined>>) {
  const { data, error, reload, reset } = useRequest(() => getZarvicLicense(scope!.activityId), { immediate: false })
  const isResultShown = () => exam.value?.phase === 'result'
  watch(isResultShown, (isShown) => {
    reset()
    if (isShown) void reload()
  })
  onReturn(() => {
    // The staff may have issued the license meanwhile.
    if (isResultShown()) void reload()
  })

  return computed(() => {
    // The server sends the license of the logged-in user, who may not be the student in the link.
    const isOwnLicense = data.value?.studentId === scope?.studentId
    // After a failed reload, `data` still contains the older license, whose status may have changed.
    return !error.value && isOwnLicense ? data.value : undefined
  })
}
