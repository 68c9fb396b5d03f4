/** Endpoints for users who recommend or sell something. The names are the platform's: see `endpoint.ts`. */

import { endpoint } from './endpoint'
import type {
  ActivityProfit,
  ActivityCommission,
  PracticeTypeItem,
  StudentCommissionPage,
} from './records/assistantCommissions'
import type {
  FansPage,
  PosterColumnGroup,
  InvitationOverview,
  RecommendPoster,
  ReferrerCandidate,
  TeamPoster,
} from './records/referral'

// Referrers and fans: a referrer has invited their fans to the app

/** Changes the user's referrer. The misspelling is the server's. */
export const changeRecommond = endpoint('/changeRecommond')
/** The users whom the user has invited. */
export const getFansList = endpoint<FansPage>('/vlmr/growup/v1.0/getFansList')

// Invitations

/** What the user can recommend, and the reward for each purchase. */
export const recommendLearning = endpoint<InvitationOverview>('/vlmr/memberIndex/3.8.600/recommendLearning')
/** The poster for one of these recommendations. */
export const posterQrCode = endpoint<RecommendPoster>('/vlmr/memberIndex/3.8.600/posterQrCode')
/** The columns for which the user can create a team poster. */
export const getColumnRelative = endpoint<PosterColumnGroup[]>('/vlmr/web/study/getColumnRelative')
/** The users who can be named as the referrer on a team poster. */
export const getPromoteList = endpoint<ReferrerCandidate[]>('/vlmr/web/study/getPromoteList')
/** The team poster. */
export const teamInvitePoster = endpoint<TeamPoster>('/vlmr/web/study/teamInvitePoster')

// Commissions of assistants, who sell tickets to practical classes

/** The students who have bought from the user, and the commissions for them. */
export const practiceProfitList = endpoint<StudentCommissionPage>('/vlmr/study/practice/3.8.400/practiceProfitList')
/** The classes for which the user has sold tickets. */
export const getAllPracticeType = endpoint<PracticeTypeItem[]>('/vlmr/study/practice/3.8.400/getAllPracticeType')
/** The commissions for each activity of a class. */
export const activityProfitList = endpoint<ActivityCommission[]>(
  '/vlmr/study/practice/3.8.400/practiceActivityProfitList',
)
/** The commissions for one activity. */
export const activityProfitDetails = endpoint<ActivityProfit & StudentCommissionPage>(
  '/vlmr/study/practice/3.8.400/practiceActivityProfitDetails',
)

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  changeRecommond as saveReferrer,
  getColumnRelative as getPosterColumns,
  getPromoteList as getReferrerCandidates,
  posterQrCode as loadPosterContent,
  practiceProfitList as getCommissions,
}
