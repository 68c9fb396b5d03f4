import { computed } from 'vue'
import { useRequest } from '@/composables'
import { getZarvicLicense } from '@/features/programme/license'
import type { ExamScope } from './paper'

/**
 * Loads the student's license, for which the student needs to pass the exam. The exam page can be shown without the
 * license.
 */
export function useExamLicense(scope: ExamScope | null) {
  const { data, error, reload, reset } = useRequest(() => getZarvicLicense(scope!.activityId), { immediate: false })
  const license = computed(() => {
    const isOwnLicense = data.value?.studentId === scope?.studentId
    return !error.value && isOwnLicense ? data.value : undefined
  })
  return { license, reloadLicense: reload, resetLicense: reset }
}
