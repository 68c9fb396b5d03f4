import type { MemberRecord } from '@/apis/records/account'
import { storage } from '@/platform/storage'
import { updateUser } from '@/store/session'

/** The mine tab leaves the member's record here for the pages that it opens. */
export function keepMemberRecord(record: MemberRecord) {
  updateUser({ telephone: record.telephone, countryCode: record.countryCode })
  storage.set('userInfos', record)
  storage.set('isReviewer', record.isReviewer)
}

export const isReviewer = () => Number(storage.get('isReviewer')) === 1
