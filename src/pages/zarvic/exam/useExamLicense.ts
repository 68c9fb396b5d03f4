import { computed } from 'vue'
import { useRequest } from '@/composables'
import { getZarvicLicense } from '@/features/programme/license'
import type { ExamScope } from './paper'

/**
 * Loads the student's license, for which the student needs to pass the exam. The exam page can be shown without the
 * license. `scope` is `null` if the link to the page is invalid. Then the page never calls `reloadLicense`.
 */
export function useExamLicense(scope: ExamScope | null) {
  const { data, error, reload, reset } = useRequest(() => getZarvicLicense(scope!.activityId), { immediate: false })
  const license = computed(() => {
    // The server sends the license of the logged-in user, who may not be the student in the link.
    const isOwnLicense = data.value?.studentId === scope?.studentId
    // After a failed reload, `data` still contains the older license, whose status may have changed.
    return !error.value && isOwnLicense ? data.value : undefined
  })
  return { license, reloadLicense: reload, resetLicense: reset }
}
