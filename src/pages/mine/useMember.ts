import { computed, ref, watch } from 'vue'
import { memberIndex, loadCoachPermission } from '@/apis/account'
import { isRejection, RequestError, requireData } from '@/apis/http'
import type { MemberRecord } from '@/apis/records/account'
import { hasRole } from '@/apis/referral'
import { debounce, describeLoadError, useRequest } from '@/composables'
import { storeMember } from '@/features/account/storedMember'
import { onShow } from '@/navigation'
import { isIos } from '@/platform/system'
import { circleOpen } from '@/services/circleTab'
import { isLoggedIn, session } from '@/store/session'
import { getSelfCheckForms, type Viewer } from './entries'
import { DEFAULT_COLOR, getCounters } from './header'

/** The new entries get this long to render before the skeleton disappears. */
const RENDER_MS = 50

/**
 * The user's record and roles, which are loaded again whenever the "mine" tab appears. While they are loaded for the
 * first time, a skeleton covers the tab.
 */
export function useMember() {
  const memberRequest = useRequest(loadMember, { immediate: false })
  /** Whether the user sees the sales statistics of the whole company. */
  const managerRequest = useRequest(hasRole, { immediate: false })
  const coachRequest = useRequest(loadIsCoach, { immediate: false })

  const showsSkeleton = ref(true)
  const isEmpty = () => !memberRequest.data.value
  const updateSkeleton = debounce(() => {
    showsSkeleton.value = isEmpty() && memberRequest.isFetching.value
  }, RENDER_MS)

  async function load() {
    if (isEmpty()) showsSkeleton.value = true
    // The skeleton doesn't wait for this request. Its result only adds an entry.
    void coachRequest.reload()
    const managerReload = managerRequest.reload()
    const response = await memberRequest.reload()
    if (response && isLoggedIn()) storeMember(addDisplayFields(response.member))
    await managerReload
    updateSkeleton()
  }

  onShow(async () => {
    await load()
    return circleOpen()
  })
  // On iOS, the tab stays open when the user logs out or changes to another account.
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
    if (!nickName) return undefined
    return { name: nickName, headImg: headPortrait ?? '', tel: telephone ?? '', lockStatus, qrCodeUrl }
  })
  const viewer = computed((): Viewer => ({
    member: member.value ?? {},
    token: session.token,
    isIos: isIos(),
    canSeeCompany: Boolean(managerRequest.data.value),
    isCoach: Boolean(coachRequest.data.value),
  }))
  /** Unlike `memberRequest.errorMessage`, this is also set while the tab still shows an earlier record. */
  const errorMessage = computed(() => (memberRequest.error.value ? describeLoadError(memberRequest.error.value) : ''))

  return { member, referrer, viewer, showsSkeleton, load, errorMessage, error: memberRequest.error }
}

/** For guests, rejects with the reason `loginMissing`, so that the tab offers the login. */
async function loadMember() {
  const response = await memberIndex().catch((error) => {
    // The server uses several codes to reject guests.
    if (isRejection(error) && !isLoggedIn()) error.reason = 'loginMissing'
    throw error
  })
  // The server may also accept the request of a guest, and send an empty record.
  if (!response?.userinfo && !isLoggedIn()) throw new RequestError('请先登录', 'loginMissing')
  const { userinfo, recommendUserInfo } = requireData(response)
  return { member: requireData(userinfo), referrer: recommendUserInfo }
}

async function loadIsCoach(): Promise<boolean> {
  if (!isLoggedIn()) return false
  const permission = await loadCoachPermission().catch(() => undefined)
  return Boolean(permission?.oneMinute || permission?.story)
}

/** The tab stores the user's record for other pages, together with what it shows of the record itself. */
const addDisplayFields = (member: MemberRecord) => ({
  ...member,
  identityColorValue: member.identityColorValue || DEFAULT_COLOR,
  attribute: getCounters(member),
  selfCheckInfoVOList: getSelfCheckForms(member),
})
