import { computed, ref, watch } from 'vue'
import { memberIndex } from '@/apis/account'
import { hasRole } from '@/apis/distribution'
import { isRejection, RequestError, requireData } from '@/apis/http'
import type { MemberRecord } from '@/apis/records/account'
import { loadCoachPermission } from '@/apis/study'
import { storeMember } from '@/features/account/storedMember'
import { debounce, describeLoadError, useRequest } from '@/composables'
import { onShow } from '@/navigation'
import { isIos } from '@/platform/system'
import { circleOpen } from '@/services/circleTab'
import { isLoggedIn, session } from '@/store/session'
import { getSelfCheckForms, type Viewer } from './entries'
import { DEFAULT_COLOR, getCounters } from './header'

/** The new entries get this long to render before the skeleton disappears. */
const RENDER_MS = 50

/**
 * The user for whom the "mine" tab is shown. They are loaded again whenever the tab appears. Only while there is nothing to
 * show, a skeleton covers the tab.
 */
export function useMember() {
  const memberRequest = useRequest(loadMember, { immediate: false })
  const companyRole = useRequest(hasRole, { immediate: false })
  const coachRole = useRequest(loadIsCoach, { immediate: false })

  const showsSkeleton = ref(true)
  const isEmpty = () => !memberRequest.data.value
  const updateSkeleton = debounce(() => {
    showsSkeleton.value = isEmpty() && memberRequest.isFetching.value
  }, RENDER_MS)

  async function load() {
    if (isEmpty()) showsSkeleton.value = true
    void coachRole.reload()
    const companyRoleReload = companyRole.reload()
    const response = await memberRequest.reload()
    if (response && isLoggedIn()) storeMember(addDisplayFields(response.member))
    await companyRoleReload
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
      companyRole.reset()
      coachRole.reset()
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
    canSeeCompany: Boolean(companyRole.data.value),
    isCoach: Boolean(coachRole.data.value),
  }))
  /** Unlike `memberRequest.errorMessage`, it is also set while an older record is shown. */
  const errorMessage = computed(() => (memberRequest.error.value ? describeLoadError(memberRequest.error.value) : ''))

  return { member, referrer, viewer, showsSkeleton, load, errorMessage, error: memberRequest.error }
}

async function loadMember() {
  const response = await memberIndex().catch((error) => {
    // The server rejects guests with several codes. With this reason, the page offers the login.
    if (isRejection(error) && !isLoggedIn()) error.reason = 'loginMissing'
    throw error
  })
  // For guests, the response may also be empty.
  if (!response?.userinfo && !isLoggedIn()) throw new RequestError('请先登录', 'loginMissing')
  const { userinfo, recommendUserInfo } = requireData(response)
  return { member: requireData(userinfo), referrer: recommendUserInfo }
}

async function loadIsCoach(): Promise<boolean> {
  if (!isLoggedIn()) return false
  const permission = await loadCoachPermission().catch(() => undefined)
  return Boolean(permission?.oneMinute || permission?.story)
}

/** Adds what the "mine" tab shows to the record that it stores for other pages. */
const addDisplayFields = (member: MemberRecord) => ({
  ...member,
  identityColorValue: member.identityColorValue || DEFAULT_COLOR,
  attribute: getCounters(member),
  selfCheckInfoVOList: getSelfCheckForms(member),
})
