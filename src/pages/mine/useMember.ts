import { computed, ref, watch } from 'vue'
import { memberIndex } from '@/apis/account'
import { hasRole } from '@/apis/distribution'
import { isRefusal, RequestError, required, RESPONSE_CODE } from '@/apis/http'
import type { MemberRecord } from '@/apis/records/account'
import { loadCoachPermission } from '@/apis/study'
import { keepMemberRecord } from '@/features/account/memberRecord'
import { debounce, reason, useRecord } from '@/habits'
import { onShow } from '@/navigation'
import { isIos } from '@/platform/system'
import { circleOpen } from '@/services/launch'
import { isLoggedIn, session } from '@/store/session'
import { formsOf, type Viewer } from './entries'
import { countersOf, DEFAULT_COLOUR } from './header'

/** The new entries are laid out before the skeleton goes. */
const SETTLE_MS = 50

async function readMember() {
  const answer = await memberIndex().catch((error) => {
    // Whatever code a guest is refused with, only a login helps.
    if (isRefusal(error) && !isLoggedIn()) error.code = RESPONSE_CODE.UNAUTHORIZED
    throw error
  })
  // The server may also answer a guest with nothing.
  if (!answer?.userinfo && !isLoggedIn()) throw new RequestError('请先登录', { code: RESPONSE_CODE.UNAUTHORIZED })
  const { userinfo, recommendUserInfo } = required(answer)
  return { member: required(userinfo), referrer: recommendUserInfo }
}

async function readCoaching() {
  const allowed = isLoggedIn() ? await loadCoachPermission().catch(() => undefined) : undefined
  return Boolean(allowed?.oneMinute || allowed?.story)
}

const asShown = (member: MemberRecord) => ({
  ...member,
  identityColorValue: member.identityColorValue || DEFAULT_COLOUR,
  attribute: countersOf(member),
  selfCheckInfoVOList: formsOf(member),
})

/** The member behind the mine tab, read anew on every show. The skeleton lies only over an empty page. */
export function useMember() {
  const record = useRecord(readMember, { now: false })
  const company = useRecord(hasRole, { now: false })
  const coaching = useRecord(readCoaching, { now: false })

  const covered = ref(true)
  const isEmpty = () => !record.data.value
  const uncover = debounce(() => (covered.value = isEmpty() && record.busy.value), SETTLE_MS)

  async function load() {
    covered.value ||= isEmpty()
    void coaching.reload()
    const role = company.reload()
    const found = await record.reload()
    if (found && isLoggedIn()) keepMemberRecord(asShown(found.member))
    await role
    uncover()
  }

  onShow(() => load().then(circleOpen))
  // On iOS the tab outlives a login.
  watch(
    () => session.token,
    () => {
      record.forget()
      company.forget()
      coaching.forget()
      void load()
    },
  )

  const member = computed(() => record.data.value?.member)
  return {
    member,
    covered,
    load,
    failed: computed(() => (record.failure.value ? reason(record.failure.value) : '')),
    failure: record.failure,
    referrer: computed(() => {
      const { nickName, headPortrait = '', telephone = '', lockStatus, qrCodeUrl } = record.data.value?.referrer ?? {}
      return nickName ? { name: nickName, headImg: headPortrait, tel: telephone, lockStatus, qrCodeUrl } : undefined
    }),
    viewer: computed((): Viewer => ({
      member: member.value ?? {},
      token: session.token,
      ios: isIos(),
      seesCompany: Boolean(company.data.value),
      coaches: Boolean(coaching.data.value),
    })),
  }
}
