import { computed, ref } from 'vue'
import { requireData } from '@/apis/http'
import { getZarvicProfile } from '@/apis/programme'
import { useDraft } from '@/composables'
import { ACCESS_DENIED, ZarvicError } from '@/features/programme/errors'
import { isSameProfile, profileValues, type ProfileValues } from '@/features/programme/profile/form'
import { backFromZarvic } from '@/features/programme/routes'
import { useBackNavigation } from '@/features/programme/useBackNavigation'
import { useLegacyDrafts } from '@/features/programme/useLegacyDrafts'
import { useProgrammePage } from '@/features/programme/useProgrammePage'
import { parseId } from '@/features/programme/values'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'

const CANNOT_OPEN = '暂时无法打开学员资料'

export const loadOwnProfile = async (activityId: number) => requireData(await getZarvicProfile({ activityId }))

/** Loads the enrollment profile of the student, and keeps what the student types in until the profile is submitted. */
export function useOwnProfile(query: Query) {
  const activityId = parseId(query.activityId)
  const isOpenedReadonly = query.finish === '1'
  const goBack = useBackNavigation(backFromZarvic)
  const draft = useDraft(
    () => (activityId ? `profile:${activityId}` : undefined),
    () => profileValues(),
  )
  const draftValues = draft.content
  const isDraftEmpty = () => Object.values(draftValues.value).every((text) => !text.trim())
  const takeLegacyDraft = useLegacyDrafts()

  const page = useProgrammePage({
    scope: activityId || null,
    async load() {
      const response = await loadOwnProfile(activityId)
      const studentId = parseId(response.studentId)
      if (!studentId) throw new ZarvicError(ACCESS_DENIED)
      const isSubmitted = response.submitted === true
      const values = profileValues(response)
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
  // `useProfileSubmission` replaces `profile` by what the server has accepted.
  const { data: profile, pageState, runStateAction, reload } = page

  function restoreDraft(studentId: number, serverValues: ProfileValues) {
    const legacyKey = `zarvic-profile-draft:v1:${studentId}:${activityId}`
    const legacyDraft = takeLegacyDraft<{ values?: ProfileValues }>(legacyKey)
    if (legacyDraft && isDraftEmpty()) draftValues.value = profileValues(legacyDraft.values)
    if (!isDraftEmpty()) toast('已恢复上次草稿')
    draft.mergeServerDraft(serverValues)
  }

  const isReadonly = computed(() => isOpenedReadonly || profile.value?.isSubmitted === true)
  /** The student has submitted the profile on another phone, while this phone still has a draft. */
  const hasUnsentDraft = computed(() => profile.value?.isSubmitted === true && !isDraftEmpty())
  /** Whether the student has chosen to see this draft instead of the submitted profile. */
  const showsDraft = ref(false)
  /** What the form shows. */
  const displayedValues = computed(() => {
    const showsSubmittedProfile = isReadonly.value && !showsDraft.value
    return showsSubmittedProfile ? profile.value!.values : draftValues.value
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
    showsDraft,
    displayedValues,
    goBack,
  }
}
export type OwnProfile = ReturnType<typeof useOwnProfile>
