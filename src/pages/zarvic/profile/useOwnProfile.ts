import { computed, ref } from 'vue'
import { requireData } from '@/apis/http'
import { getZarvicProfile } from '@/apis/programme'
import { useDraft } from '@/composables'
import { PERIOD_ACCESS_DENIED, ZarvicError } from '@/features/programme/errors'
import { isSameProfile, toFormValues, type ProfileValues } from '@/features/programme/profile/form'
import { leaveProgrammePage } from '@/features/programme/routes'
import { useBackNavigation } from '@/features/programme/useBackNavigation'
import { useLegacyDrafts } from '@/features/programme/useLegacyDrafts'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { parseId } from '@/features/programme/values'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'

const CANNOT_OPEN_TITLE = '暂时无法打开学员资料'

export const loadOwnProfile = async (activityId: number) => requireData(await getZarvicProfile({ activityId }))

/** Loads the student's enrollment profile, and keeps what the student types until the profile is submitted. */
export function useOwnProfile(query: Query) {
  const activityId = parseId(query.activityId)
  /** Whether the link says that the student has already submitted the profile. */
  const isReadonlyLink = query.finish === '1'
  const goBack = useBackNavigation(leaveProgrammePage)
  const draft = useDraft(
    () => (activityId ? `profile:${activityId}` : undefined),
    () => toFormValues(), // Without a profile, all values are empty.
  )
  const draftValues = draft.content
  const isDraftEmpty = () => Object.values(draftValues.value).every((text) => !text.trim())
  const takeLegacyDraft = useLegacyDrafts() // Also deletes the draft that it returns.

  // `useProfileSubmission` replaces `profile` with what the server has accepted.
  const {
    data: profile,
    pageState,
    runStateAction,
    reload,
  } = useProgrammePage({
    scope: activityId || null,
    async load() {
      const response = await loadOwnProfile(activityId)
      const studentId = parseId(response.studentId)
      if (!studentId) throw new ZarvicError(PERIOD_ACCESS_DENIED)
      const isSubmitted = response.submitted === true
      const values = toFormValues(response)
      // The phone still has the submitted draft if the response to the submission was lost.
      const isDraftSubmitted = isSubmitted && isSameProfile(draftValues.value, values)
      if (isDraftSubmitted) draft.clear()
      if (!isSubmitted && !isReadonlyLink) restoreDraft(studentId, values)
      return { isSubmitted, periodName: response.periodName, values }
    },
    invalidEntry: { title: '学员资料入口无效', description: '请从当前家庭教育期次重新进入' },
    loggedOut: { title: '请先登录' },
    forbidden: { title: CANNOT_OPEN_TITLE, description: '请从您参加的家庭教育期次重新进入' },
    failed: { title: CANNOT_OPEN_TITLE },
    leavePage: leaveProgrammePage,
  })

  /**
   * Fills the form with the draft on this phone, or else with the draft of an earlier version of the app, or else with
   * what the server has.
   */
  function restoreDraft(studentId: number, serverValues: ProfileValues) {
    const legacyKey = `zarvic-profile-draft:v1:${studentId}:${activityId}`
    const legacyDraft = takeLegacyDraft<{ values?: ProfileValues }>(legacyKey)
    if (legacyDraft && isDraftEmpty()) draftValues.value = toFormValues(legacyDraft.values)
    // If the profile is loaded again, for example after a login, the form may still have the server's values.
    const hasDraft = !isDraftEmpty() && !isSameProfile(draftValues.value, serverValues)
    if (hasDraft) toast('已恢复上次草稿')
    draft.mergeServerDraft(serverValues) // Only fills an empty form.
  }

  const isReadonly = computed(() => isReadonlyLink || profile.value?.isSubmitted === true)
  /** Whether this phone still has a draft although the profile was submitted, for example on another phone. */
  const hasUnsentDraft = computed(() => profile.value?.isSubmitted === true && !isDraftEmpty())
  /** Whether the student has chosen to see this draft instead of the submitted profile. */
  const isDraftSelected = ref(false)
  /** What the form shows. Only read this after the profile has been loaded. */
  const displayedValues = computed(() => {
    const showsServerValues = isReadonly.value && !isDraftSelected.value
    return showsServerValues ? profile.value!.values : draftValues.value
  })

  return {
    activityId,
    profile,
    pageState,
    runStateAction,
    reload,
    draft,
    isReadonly,
    hasUnsentDraft,
    isDraftSelected,
    displayedValues,
    goBack,
  }
}
export type OwnProfile = ReturnType<typeof useOwnProfile>
