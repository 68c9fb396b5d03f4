import { computed, ref } from 'vue'
import { requireData, type RequestError } from '@/apis/http'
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
  profileRequestValues,
  profileValidationErrors,
  profileValues,
  type ProfileErrors,
  type ProfileValues,
} from '@/features/programme/profile/form'
import { openLoginIfRequired } from '@/features/programme/routes'
import { toast } from '@/platform/feedback'
import { loadOwnProfile, type OwnProfile } from './useOwnProfile'

/** The server's code if the student has submitted the profile before. The server keeps the first submission. */
const PROFILE_ALREADY_SUBMITTED = 'ZV_PROFILE_SUBMITTED'

/** Validates and submits the student's enrollment profile, which the server accepts only once. */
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
    isIdempotent: true, // Sending the profile twice does no harm, because the server rejects the second submission.
    async send(values: ProfileValues, signal) {
      const response = await saveZarvicProfile({ activityId, ...profileRequestValues(values) }, { signal })
      // The form will show the profile from the response, so that has to be complete. Every profile has a name.
      requireData(response?.name)
      return response!
    },
    lostResponseCheck: {
      async wasReceived(values) {
        const response = await loadOwnProfile(activityId)
        return response.submitted === true && isSameProfile(profileValues(response), values)
      },
    },
    onRejected: handleRejection,
    onSuccess(sentValues, response) {
      // Without a response, `wasReceived` has found these values on the server, and has checked that they are
      // submitted.
      const isSubmitted = response ? response.submitted === true : true
      const values = response ? profileValues(response) : sentValues
      // If the server has only saved the profile, the student can go on editing it.
      if (isSubmitted) draft.clear()
      else draft.markSaved(sentValues)
      profile.value = { ...profile.value!, isSubmitted, values }
      toast('资料已保存', undefined, 'success')
    },
  })

  async function handleRejection(rejection: RequestError) {
    if (openLoginIfRequired(rejection)) return
    if (getProgrammeErrorCode(rejection) === PROFILE_ALREADY_SUBMITTED) {
      submitError.value = ALREADY_SUBMITTED_MESSAGE
      toast(ALREADY_SUBMITTED_MESSAGE)
      await reload()
    } else {
      submitError.value = getRejectionMessage(rejection, '保存失败，已保留本地草稿，请稍后重试。')
    }
  }

  async function submit() {
    fieldErrors.value = profileValidationErrors(draftValues.value)
    const hasErrors = Object.keys(fieldErrors.value).length > 0
    submitError.value = hasErrors ? '请检查标红内容后再提交。' : ''
    if (!hasErrors) await sendProfile({ ...draftValues.value })
  }

  /** Call this when the student has changed the form. */
  function clearErrors() {
    submitError.value = ''
    fieldErrors.value = {}
  }

  return { submit, isSubmitting: sendProfile.isRunning, errorMessage, fieldErrors, clearErrors }
}
