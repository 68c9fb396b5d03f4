import type { MemberRecord } from '@/apis/records/account'
import { storage } from '@/platform/storage'
import { updateUser } from '@/store/session'

/** The "mine" tab stores the user's record here, for the pages that it opens. */
export function storeMember(member: MemberRecord) {
  updateUser({ telephone: member.telephone, countryCode: member.countryCode })
  storage.set('userInfos', member)
  storage.set('isReviewer', member.isReviewer)
}

export const isReviewer = () => Number(storage.get('isReviewer')) === 1
