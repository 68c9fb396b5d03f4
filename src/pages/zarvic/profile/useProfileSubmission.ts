import { computed, ref } from 'vue'
import { createInvalidResponseError, type RequestError } from '@/apis/http'
import { saveZarvicProfile } from '@/apis/programme'
import { useSubmission } from '@/composables'
import {
  ALREADY_SUBMITTED_MESSAGE,
  getProgrammeErrorCode,
  getRejectionMessage,
  STORAGE_FULL_MESSAGE,
} from '@/features/programme/errors'
import {
  isSameProfile,
  toRequestFields,
  validateProfile,
  toFormValues,
  type ProfileErrors,
  type ProfileValues,
} from '@/features/programme/profile/form'
import { openLoginIfRequired } from '@/features/programme/routes'
import { toast } from '@/platform/feedback'
import { loadOwnProfile, type OwnProfile } from './useOwnProfile'

/** The server's code if the student has submitted the profile before. The server keeps the first submission. */
const PROFILE_ALREADY_SUBMITTED = 'ZV_PROFILE_SUBMITTED'

/**
 * Validates and submits the student's enrollment profile, which the server accepts only once. The response says whether
 * the profile now counts as submitted. If not, the server has only saved it, and the student can go on editing.
 */
export function useProfileSubmission({ activityId, profile, reload, draft, isReadonly }: OwnProfile) {
  const draftValues = draft.content
  const submitError = ref('')
  const fieldErrors = ref<ProfileErrors>({})
  const errorMessage = computed(() => {
    if (submitError.value) return submitError.value
    const cannotStoreDraft = draft.isStorageFull.value && !isReadonly.value
    return cannotStoreDraft ? STORAGE_FULL_MESSAGE : ''
  })

  const sendProfile = useSubmission({
    isSafeToResend: true, // Sending the profile twice does no harm, because the server rejects the second submission.
    async send(values: ProfileValues, signal) {
      const response = await saveZarvicProfile({ activityId, ...toRequestFields(values) }, { signal })
      // The form will show the profile from the response. Every profile has a name, so without one it is incomplete.
      if (!response?.name) throw createInvalidResponseError()
      return response
    },
    lostResponseCheck: {
      async wasReceived(values) {
        const response = await loadOwnProfile(activityId)
        return response.submitted === true && isSameProfile(toFormValues(response), values)
      },
    },
    onRejected: handleRejection,
    onSuccess(sentValues, response) {
      const savedProfile = response
        ? { isSubmitted: response.submitted === true, values: toFormValues(response) }
        : { isSubmitted: true, values: sentValues } // `wasReceived` has found this on the server.
      if (savedProfile.isSubmitted) draft.clear()
      else draft.markSaved(sentValues)
      profile.value = { ...profile.value!, ...savedProfile }
      toast('资料已保存', undefined, 'success')
    },
  })

  async function handleRejection(rejection: RequestError) {
    if (openLoginIfRequired(rejection)) return
    if (getProgrammeErrorCode(rejection) === PROFILE_ALREADY_SUBMITTED) {
      toast(ALREADY_SUBMITTED_MESSAGE)
      await reload() // Then the form shows the submitted profile, which can't be changed.
    } else {
      submitError.value = getRejectionMessage(rejection, '保存失败，已保留本地草稿，请稍后重试。')
    }
  }

  async function submit() {
    fieldErrors.value = validateProfile(draftValues.value)
    const hasErrors = Object.keys(fieldErrors.value).length > 0
    submitError.value = hasErrors ? '请检查标红内容后再提交。' : ''
    if (!hasErrors) await sendProfile({ ...draftValues.value })
  }

  /**
   * Hides the errors. Call this when the student has changed the form. The next call of `submit` validates all fields
   * again.
   */
  function clearErrors() {
    submitError.value = ''
    fieldErrors.value = {}
  }

  return { submit, isSubmitting: sendProfile.isLocked, errorMessage, fieldErrors, clearErrors }
}
