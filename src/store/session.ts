import { reactive, watch } from 'vue'
import type { UserInfo, LoginResult } from '@/apis/records/account'
import { keepToken, keptToken } from '@/platform/runtime'
import { runtimeStorage, storage } from '@/platform/storage'

/** Who is logged in. The only place that touches `token`, `userinfo`, `userInfo` and `isBindTel`. */

const read = () => ({
  token: storage.get<string>('token') || '',
  // Older builds kept the user in a record of its own.
  userinfo: storage.get<UserInfo>('userinfo') ?? storage.get<UserInfo>('userInfo') ?? {},
  isBindTel: storage.get<number | string>('isBindTel'),
})

export const session = reactive(read())

// Another tab of the browser may log in or out.
addEventListener('storage', ({ key }) => {
  if (!key || /^(token|userinfo|isBindTel)$/.test(key)) Object.assign(session, read())
})

export const isLoggedIn = () => session.token !== ''
export const userId = () => session.userinfo.userId
export const ownName = () => String(session.userinfo.nickName || session.userinfo.nickname || '')

/** For what outlives a login and holds something of its member: a tab page, the player, a cache. */
export const onLoginEnd = (forget: () => unknown) =>
  watch(
    () => session.token,
    (_, before) => before && forget(),
  )

/** Most places ask for a phone number when none is known to be bound. */
export const lacksPhone = () => !Number(session.isBindTel)
/** Banners, pop-up targets and two quick links ask unless the flag is exactly 1. */
export const lacksPhoneStrictly = () => session.isBindTel !== 1

export function setBindTel(bound: boolean) {
  session.isBindTel = bound ? 1 : 0
  storage.set('isBindTel', session.isBindTel)
  keepLogin()
}

export function updateUser(fields: UserInfo) {
  session.userinfo = { ...session.userinfo, ...fields }
  storage.set('userinfo', session.userinfo)
  keepLogin()
}

/** The second copy, which outlives the web view's storage. */
function keepLogin() {
  if (session.token) keepToken(JSON.stringify(session))
}

/** Older builds kept the bare token. */
function keptLogin(): Partial<typeof session> {
  const kept = keptToken<string | Partial<typeof session>>() ?? {}
  return typeof kept === 'string' ? { token: kept } : kept
}

/**
 * Takes over a login. Both copies of the login are written, so that they always belong to the same member.
 * Answers false when the phone has no room to keep it beyond this launch.
 */
export function startSession({ token, userinfo }: LoginResult): boolean {
  const another = session.userinfo.userId !== userinfo?.userId
  session.token = token
  session.userinfo = userinfo ?? {}
  const kept = storage.set('token', token)
  storage.set('userinfo', session.userinfo)
  storage.remove('userInfo')
  if (session.userinfo.telephone) setBindTel(true)
  else if (another) {
    // The flag spoke of the member before.
    session.isBindTel = undefined
    storage.remove('isBindTel')
  }
  keepLogin()
  return kept
}

/** iOS may have emptied local storage while the app slept; the engine's own copy brings the login back. */
export function restoreSession() {
  const { token, userinfo, isBindTel } = keptLogin()
  if (!token) return
  if (token === session.token) {
    if (!userinfo) keepLogin()
    return
  }
  storage.set('token', token)
  if (userinfo) storage.set('userinfo', userinfo)
  if (isBindTel !== undefined) storage.set('isBindTel', isBindTel)
  Object.assign(session, read())
}

/**
 * How a login ends decides what stays. Receipts of coins that were paid and not yet credited stay always,
 * and so do the unsent texts that were put aside for other members.
 * - `refused`: the server no longer knows the login. Consent and unsent texts stay.
 * - `replaced`: the account was logged in elsewhere or got its phone. Unsent texts stay.
 * - `logout`: the member left. Consent stays.
 * - `deleted`: the account is gone.
 */
export type Ending = 'refused' | 'replaced' | 'logout' | 'deleted'
const keeps: Record<Ending, { consent: boolean; drafts: boolean }> = {
  refused: { consent: true, drafts: true },
  replaced: { consent: false, drafts: true },
  logout: { consent: true, drafts: false },
  deleted: { consent: false, drafts: false },
}

/** Whose unsent texts have stayed. */
export const DRAFT_OWNER = 'draftOwner'
/** How the records of a member's unsent texts begin; a guest has some, too. */
export const draftsOf = (owner?: number) => `unsent:${owner ?? ''}:`
/** With a member's id: their unsent texts, while somebody else uses the phone. */
export const DRAFTS_ASIDE = 'draftsOf'
/** Begins the names of records about money under way. Each entry names its owner, so they stay whoever logs in. */
export const MONEY = 'money:'

/** What a member is shown once, however often they log in. The names hold whose it was. */
const SHOWN_ONCE = 'zarvic:onboarding:'

/** Every other record of a member whose login the server has ended. Nobody reads them until that member is back. */
export const LEFT_BEHIND = 'leftBehind'
export interface LeftBehind {
  owner: number
  records: Record<string, unknown>
}
const OF_THE_LOGIN = /^(token|userinfo|userInfo|isBindTel)$|agreePrivacy/

/** Who brought the member here is still true after a login that a page asked for. */
export const PROMOTER = ['promoteId', 'promoteIdTime']

export function endSession(ending: Ending) {
  const { consent, drafts } = keeps[ending]
  const owner = userId()
  if (owner !== undefined) storage.setDraft(DRAFT_OWNER, owner)
  const kept = storage
    .keys()
    .filter(
      (key) =>
        runtimeStorage.isOwn(key) ||
        key.includes('iosRecoverPayInfo') ||
        key.startsWith(DRAFTS_ASIDE) ||
        key.startsWith(MONEY) ||
        key.startsWith(SHOWN_ONCE) ||
        (consent && key.includes('agreePrivacy')) ||
        (drafts && (storage.isDraft(key) || PROMOTER.includes(key) || key === LEFT_BEHIND)),
    )
  const gone = storage.keys().filter((key) => !kept.includes(key))
  const records = Object.fromEntries(
    gone.filter((key) => !OF_THE_LOGIN.test(key)).map((key) => [key, storage.get(key)]),
  )
  storage.clear((key) => kept.includes(key))
  if (drafts && owner !== undefined) storage.set(LEFT_BEHIND, { owner, records } satisfies LeftBehind)
  keepToken('')
  Object.assign(session, read())
}
