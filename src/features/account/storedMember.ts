import type { MemberRecord } from '@/apis/records/account'
import { isReviewerFlag, ownMemberRecord } from '@/services/handovers'
import { updateUser } from '@/store/session'

/** The "mine" tab stores the user's record here, for the pages that it opens. */
export function storeMember(member: MemberRecord) {
  updateUser({ telephone: member.telephone, countryCode: member.countryCode })
  ownMemberRecord.set(member)
  isReviewerFlag.set(member.isReviewer)
}

export const isReviewer = () => Number(isReviewerFlag.get()) === 1
