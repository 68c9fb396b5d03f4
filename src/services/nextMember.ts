import { closeCovered } from '@/navigation'
import { storage } from '@/platform/storage'
import { loginEnd, noteFormerAccount } from '@/store/lastMember'
import { DRAFT_OWNER, DRAFTS_ASIDE, draftsOf, endSession, LEFT_BEHIND, userId, type LeftBehind } from '@/store/session'
import { followAgain, forgetPromoter } from './promotion'

/** A family shares a phone. What a login that the server ended has left behind is for that member's return alone. */

function putDraftsAside(owner: number) {
  const keys = storage.draftKeys()
  const drafts = Object.fromEntries(keys.map((key) => [key, storage.get(key)]))
  keys.forEach(storage.remove)
  if (keys.length) storage.set(DRAFTS_ASIDE + owner, drafts)
}

function bringDraftsBack(owner?: number) {
  const drafts = storage.get<Record<string, unknown>>(DRAFTS_ASIDE + owner) ?? {}
  storage.remove(DRAFTS_ASIDE + owner)
  for (const [key, draft] of Object.entries(drafts)) storage.setDraft(key, draft)
}

/** What stands there of an account, and is true of no other: whose pictures and rights it has, and that it has signed in today. */
const OF_THE_ACCOUNT = ['userInfos', 'isReviewer', 'signStatus']

/** The pages under the login go on where they were: the class that is being studied, the order that is being placed. */
function bringRecordsBack(owner?: number, without: string[] = []) {
  const left = storage.get<LeftBehind>(LEFT_BEHIND)
  storage.remove(LEFT_BEHIND)
  if (!left || left.owner !== owner) return
  const present = [...storage.keys(), ...without]
  for (const [key, record] of Object.entries(left.records)) if (!present.includes(key)) storage.set(key, record)
}

/** Where the member has written about the same thing under both accounts, the newer text stands there and the other is offered. */
function takeDraftsAlong(from: number, to?: number) {
  const drafts = storage.draftKeys()
  for (const key of drafts.filter((one) => one.startsWith(draftsOf(from)))) {
    const name = draftsOf(to) + key.slice(draftsOf(from).length)
    const mine = storage.get<object>(key)
    const theirs = drafts.includes(name) ? storage.get<{ value: unknown }>(name)?.value : undefined
    storage.setDraft(name, theirs === undefined ? mine : { ...mine, other: theirs })
    storage.remove(key)
  }
}

/**
 * Before the new login counts: a page that saves its text as it closes must not save it to the next member's account.
 * `samePerson`: nobody else has come, so all that was begun goes on.
 */
export function makeWayFor(member?: number, samePerson = false) {
  // A login may still be stored, as after a withdrawn deregistration.
  if (userId() !== undefined && userId() !== member) endSession('refused')

  const last = storage.get<number>(DRAFT_OWNER)
  storage.remove(DRAFT_OWNER)
  const another = last !== undefined && last !== member
  noteFormerAccount(another && samePerson ? last : undefined)
  if (another && samePerson) {
    bringRecordsBack(last, OF_THE_ACCOUNT)
    bringDraftsBack(member)
    takeDraftsAlong(last, member)
    followAgain(last)
    return
  }
  if (another) {
    closeCovered(loginEnd.pages)
    putDraftsAside(last)
    forgetPromoter(loginEnd.time)
  }
  bringRecordsBack(member)
  bringDraftsBack(member)
}

/** The member goes for good. Whoever logs in next was not brought by their friend. */
export function leaveAccount(ending: 'logout' | 'deleted') {
  endSession(ending)
  forgetPromoter(Date.now())
}
