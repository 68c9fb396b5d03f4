/*
 * Loads the student's profile, decides whether the form shows the server's values or the draft on
 * this phone, and submits the draft. Loading and submitting both write to the shared `profile` and
 * `draft`, and the computed values derive from these what is shown and whether it can be edited.
 * The form reads and writes through `formValues`, but `submit` always validates and sends the
 * draft.
 */
import { computed, ref } from 'vue'
import { requireData } from '@/apis/http'
import { getZarvicProfile, saveZarvicProfile } from '@/apis/practice'
import {
  ACCESS_DENIED,
  ALREADY_SUBMITTED_MESSAGE,
  getErrorCode,
  getRejectionMessage,
  STORAGE_FULL_MESSAGE,
  ZarvicError,
} from '@/features/programme/errors'
import {
  isSameProfile,
  profileRequestValues,
  profileValidationErrors,
  profileValues,
  type ProfileErrors,
  type ProfileValues,
} from '@/features/programme/profile/form'
import { backFromZarvic, openLoginIfRequired } from '@/features/programme/routes'
import { useBackNavigation } from '@/features/programme/useBackNavigation'
import { useLegacyDrafts } from '@/features/programme/useLegacyDrafts'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { parseId } from '@/features/programme/values'
import { useDraft, useSubmission } from '@/composables'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'

const CANNOT_OPEN = '暂时无法打开学员资料'
/** The server's code for a second submission. It keeps the first one. */
const PROFILE_SUBMITTED = 'ZV_PROFILE_SUBMITTED'

/** The student's own enrolment profile, which can be submitted once. */
export function useProfile(query: Query) {
  const activityId = parseId(query.activityId)
  const isOpenedReadonly = query.finish === '1'
  const goBack = useBackNavigation(backFromZarvic)
  const draft = useDraft(
    () => (activityId ? `profile:${activityId}` : undefined),
    () => profileValues(),
  )
  const draftValues = draft.value
  const isDraftEmpty = () => Object.values(draftValues.value).every((text) => !text.trim())
  const takeLegacyDraft = useLegacyDrafts()

  const loadProfile = async () => requireData(await getZarvicProfile({ activityId }))
  const page = useProgrammePage({
    scope: activityId || null,
    async load() {
      const response = await loadProfile()
      const studentId = parseId(response.studentId)
      if (!studentId) throw new ZarvicError(ACCESS_DENIED)
      const isSubmitted = response.submitted === true
      const values = profileValues(response)
      // A draft equal to the submitted profile has nothing left to send. If it stayed,
      // `hasUnsentDraft` would report it as unsent. A draft that differs is kept, so the student
      // can still look at it.
      if (isSubmitted && isSameProfile(draftValues.value, values)) draft.clear()
      if (!isSubmitted && !isOpenedReadonly) restoreDraft(studentId, values)
      return { isSubmitted, periodName: response.periodName, values }
    },
    invalidEntry: { title: '学员资料入口无效', description: '请从当前家庭教育期次重新进入' },
    loggedOut: { title: '请先登录' },
    forbidden: { title: CANNOT_OPEN, description: '请从您参加的家庭教育期次重新进入' },
    failed: { title: CANNOT_OPEN },
    leavePage: backFromZarvic,
  })
  const { data: profile } = page

  function restoreDraft(studentId: number, serverValues: ProfileValues) {
    const legacyKey = `zarvic-profile-draft:v1:${studentId}:${activityId}`
    const legacyDraft = takeLegacyDraft<{ values?: ProfileValues }>(legacyKey)
    // The older draft only fills a blank form, so it can't overwrite text that `draft` already
    // holds.
    if (legacyDraft && isDraftEmpty()) draftValues.value = profileValues(legacyDraft.values)
    if (!isDraftEmpty()) toast('已恢复上次草稿')
    draft.mergeServerDraft(serverValues)
  }

  const isReadonly = computed(() => isOpenedReadonly || profile.value?.isSubmitted === true)
  /** The profile was submitted on another phone, while this one still has a draft. */
  const hasUnsentDraft = computed(() => profile.value?.isSubmitted === true && !isDraftEmpty())
  const showsDraft = ref(false)

  const submitError = ref('')
  const fieldErrors = ref<ProfileErrors>({})
  // Read this only after the profile has loaded. With `finish=1` the form is read-only from the
  // start, so the getter would fail on the missing `profile.value`. Writing always changes the
  // draft and clears both kinds of error, which stay hidden until the next submission.
  const formValues = computed({
    get: () => (isReadonly.value && !showsDraft.value ? profile.value!.values : draftValues.value),
    set(newValues: ProfileValues) {
      submitError.value = ''
      fieldErrors.value = {}
      draftValues.value = newValues
    },
  })
  const errorMessage = computed(() => {
    // Full storage matters only while the form can be edited, because a read-only form has no new
    // text to lose.
    const isDraftLost = draft.isStorageFull.value && !isReadonly.value
    return submitError.value || (isDraftLost ? STORAGE_FULL_MESSAGE : '')
  })

  const submission = useSubmission({
    isUnique: true,
    async send(values: ProfileValues, signal) {
      const response = await saveZarvicProfile({ activityId, ...profileRequestValues(values) }, { signal })
      requireData(response?.name) // The form will show the response, so that has to contain the profile.
      return response!
    },
    receiptCheck: {
      async wasReceived(values) {
        const response = await loadProfile()
        // Being submitted isn't enough, because another phone may have sent different values. Only
        // a match shows that this submission arrived.
        return response.submitted === true && isSameProfile(profileValues(response), values)
      },
    },
    async onRejected(rejection) {
      if (openLoginIfRequired(rejection)) return
      if (getErrorCode(rejection) !== PROFILE_SUBMITTED) {
        submitError.value = getRejectionMessage(rejection, '保存失败，已保留本地草稿，请稍后重试。')
        return
      }
      submitError.value = ALREADY_SUBMITTED_MESSAGE
      toast(ALREADY_SUBMITTED_MESSAGE)
      // Loading again turns the form read-only with the values that the server kept. If the draft
      // differs from them, it survives and `hasUnsentDraft` becomes true.
      await page.reload()
    },
    onSuccess(sentValues, response) {
      // Without a response, the receipt check has found the sent values on the server, so they
      // count as submitted and are shown as they are. With a response whose `submitted` is false,
      // the draft is marked as saved instead of cleared, and the form stays editable unless the
      // link made it read-only.
      const isSubmitted = !response || response.submitted === true
      if (isSubmitted) draft.clear()
      else draft.markSaved(sentValues)
      profile.value = { ...profile.value!, isSubmitted, values: response ? profileValues(response) : sentValues }
      toast('资料已保存', undefined, 'success')
    },
  })

  async function submit() {
    fieldErrors.value = profileValidationErrors(draftValues.value)
    const hasErrors = Object.keys(fieldErrors.value).length > 0
    submitError.value = hasErrors ? '请检查标红内容后再提交。' : ''
    // Sends a copy, so that typing during the request can't change the values that are later
    // compared with the server's or marked as saved.
    if (!hasErrors) await submission({ ...draftValues.value })
  }

  return {
    ...page,
    formValues,
    isReadonly,
    hasUnsentDraft,
    showsDraft,
    discardDraft() {
      // Without this, a read-only form would go on showing the draft, which is now empty, instead
      // of the submitted values.
      showsDraft.value = false
      draft.clear()
    },
    errorMessage,
    fieldErrors,
    isSubmitting: submission.isRunning,
    submit,
    goBack,
  }
}
