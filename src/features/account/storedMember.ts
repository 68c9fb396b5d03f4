import type { MemberRecord } from '@/apis/records/mineTab'
import { isReviewerFlag, ownMemberRecord } from '@/services/handovers/account'
import { updateUser } from '@/store/session'

/**
 * Stores the user's record on the phone. The "mine" tab calls this whenever it has loaded the record, because other
 * pages need it.
 */
export function storeMember(member: MemberRecord) {
  updateUser({ telephone: member.telephone, countryCode: member.countryCode })
  ownMemberRecord.set(member)
  isReviewerFlag.set(member.isReviewer)
}

/** Whether the user is an app store's reviewer, from whom the app hides many features. */
export const isAppStoreReviewer = () => Number(isReviewerFlag.get()) === 1
