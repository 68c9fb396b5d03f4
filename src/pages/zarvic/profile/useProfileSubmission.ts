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

/** The server's code for a second submission. It keeps the first one. */
const PROFILE_SUBMITTED = 'ZV_PROFILE_SUBMITTED'

/** Validates and submits the student's enrollment profile, which the server accepts only once. */
export function useProfileSubmission({ activityId, profile, reload, draft, isReadonly }: OwnProfile) {
  const draftValues = draft.content
  const submitError = ref('')
  const fieldErrors = ref<ProfileErrors>({})
  const errorMessage = computed(() => {
    const isDraftLost = draft.isStorageFull.value && !isReadonly.value
    return submitError.value || (isDraftLost ? STORAGE_FULL_MESSAGE : '')
  })

  const submission = useSubmission({
    isIdempotent: true, // The server rejects a second submission.
    async send(values: ProfileValues, signal) {
      const response = await saveZarvicProfile({ activityId, ...profileRequestValues(values) }, { signal })
      // The form will show the profile from the response. Without a name it is incomplete, so this throws an error.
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
      // If the response was lost, `wasReceived` has found the profile, and has checked that it is submitted.
      const isSubmitted = !response || response.submitted === true
      if (isSubmitted) draft.clear()
      else draft.markSaved(sentValues)
      profile.value = { ...profile.value!, isSubmitted, values: response ? profileValues(response) : sentValues }
      toast('资料已保存', undefined, 'success')
    },
  })

  async function handleRejection(rejection: RequestError) {
    if (openLoginIfRequired(rejection)) return
    if (getProgrammeErrorCode(rejection) !== PROFILE_SUBMITTED) {
      submitError.value = getRejectionMessage(rejection, '保存失败，已保留本地草稿，请稍后重试。')
      return
    }
    submitError.value = ALREADY_SUBMITTED_MESSAGE
    toast(ALREADY_SUBMITTED_MESSAGE)
    await reload()
  }

  async function submit() {
    fieldErrors.value = profileValidationErrors(draftValues.value)
    const hasErrors = Object.keys(fieldErrors.value).length > 0
    submitError.value = hasErrors ? '请检查标红内容后再提交。' : ''
    if (!hasErrors) await submission({ ...draftValues.value })
  }

  function clearErrors() {
    submitError.value = ''
    fieldErrors.value = {}
  }

  return { submit, isSubmitting: submission.isRunning, errorMessage, fieldErrors, clearErrors }
}
