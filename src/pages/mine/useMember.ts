import { computed, watch } from 'vue'
import { loadOwnMember } from '@/apis/account'
import { loadCoachPermission } from '@/apis/coachExercises'
import { isRejection, RequestError, requireData } from '@/apis/http'
import { loadIsManager } from '@/apis/performanceSheets'
import type { MemberRecord } from '@/apis/records/mineTab'
import { describeLoadError, useRequest } from '@/composables'
import { storeMember } from '@/features/account/storedMember'
import { onShow } from '@/navigation'
import { isIos } from '@/platform/system'
import { updateCircleTab } from '@/services/circleTab'
import { isLoggedIn, session } from '@/store/session'
import { getSelfCheckForms, type Viewer } from './entries'
import { DEFAULT_RGB, getCounters } from './header'

/**
 * The user's record and roles, which are loaded again whenever the "mine" tab appears. While they are loaded for the
 * first time, a skeleton covers the tab.
 */
export function useMember() {
  const memberRequest = useRequest(loadMember, { immediate: false })
  const managerRequest = useRequest(loadIsManager, { immediate: false })
  const coachRequest = useRequest(loadIsCoach, { immediate: false })

  const showsSkeleton = computed(() => {
    // After an error, `isLoading` is false even while the record is requested again.
    const isRetryRunning = memberRequest.isFetching.value && !memberRequest.data.value
    // The entries for sales statistics open different pages for managers, so nobody should tap them before that is
    // known.
    return memberRequest.isLoading.value || isRetryRunning || managerRequest.isLoading.value
  })

  async function load() {
    void managerRequest.reload()
    void coachRequest.reload()
    // If the user logs out or switches accounts meanwhile, the result is `undefined`.
    const loaded = await memberRequest.reload()
    if (loaded && isLoggedIn()) storeMember(addDisplayFields(loaded.member))
  }

  onShow(async () => {
    await load()
    await updateCircleTab()
  })
  // On iOS, the tab stays open when the user logs out or switches accounts. The data of the previous user must
  // disappear immediately, even if the new data can't be loaded.
  watch(
    () => session.token,
    () => {
      memberRequest.reset()
      managerRequest.reset()
      coachRequest.reset()
      void load()
    },
  )

  const member = computed(() => memberRequest.data.value?.member)
  const referrer = computed(() => {
    const { nickName, headPortrait, telephone, lockStatus, qrCodeUrl } = memberRequest.data.value?.referrer ?? {}
    if (!nickName) return undefined // The user has no referrer.
    return { name: nickName, headImg: headPortrait ?? '', tel: telephone ?? '', lockStatus, qrCodeUrl }
  })
  const viewer = computed((): Viewer => ({
    member: member.value ?? {},
    token: session.token,
    isIos: isIos(),
    canSeeCompanySales: Boolean(managerRequest.data.value),
    isCoach: Boolean(coachRequest.data.value),
  }))
  /**
   * The message of the latest error. Unlike `memberRequest.errorMessage`, this is also set while the tab still shows an
   * earlier record.
   */
  const errorMessage = computed(() => (memberRequest.error.value ? describeLoadError(memberRequest.error.value) : ''))

  return { member, referrer, viewer, showsSkeleton, load, errorMessage, error: memberRequest.error }
}

/** Loads the user's record. For guests, rejects with the reason `loginMissing`, so that the tab offers the login. */
async function loadMember() {
  const response = await loadOwnMember().catch((error) => {
    // The server rejects guests with several codes, so the code doesn't tell the reason.
    if (isRejection(error) && !isLoggedIn()) throw createLoginError()
    throw error
  })
  // The server may also accept the request of a guest, and send an empty record.
  if (!response?.userinfo && !isLoggedIn()) throw createLoginError()
  const { userinfo, recommendUserInfo } = requireData(response)
  return { member: requireData(userinfo), referrer: recommendUserInfo }
}

const createLoginError = () => new RequestError('请先登录', 'loginMissing')

async function loadIsCoach(): Promise<boolean> {
  if (!isLoggedIn()) return false
  const permission = await loadCoachPermission().catch(() => undefined)
  return Boolean(permission?.oneMinute || permission?.story)
}

/** Adds what this tab computes from the user's record. Other pages read these fields from the stored record. */
const addDisplayFields = (member: MemberRecord) => ({
  ...member,
  identityColorValue: member.identityColorValue || DEFAULT_RGB,
  attribute: getCounters(member),
  selfCheckInfoVOList: getSelfCheckForms(member),
})
