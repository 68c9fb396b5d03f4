/**
 * Endpoints for self-checks: questionnaires about the user's health. The names are the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { TextVerdict } from './records/common'
import type { LegacyCheckComparison, LegacyCheckResult, LegacySymptomGroups } from './records/legacySelfCheck'
import type {
  DiseaseGroup,
  HabitGroups,
  InvitedCheckRow,
  MemberFriend,
  SelfCheckForm,
  SelfCheckFormRow,
  SelfCheckQuestionGroups,
  SelfCheckPost,
  SelfCheckUserInfo,
} from './records/selfCheck'
import type { SelfCheckDashboard } from './records/selfCheckDashboard'
import type { SelfCheckComparison, SelfCheckPoster, SelfCheckResult, PastCheck } from './records/selfCheckResults'

/** The dashboard with the result of the latest check. */
export const growUpIndex = endpoint<SelfCheckDashboard>('/vlmr/growup/v1.0/growUpIndex')

// Filling in a check

/** The forms from which the user can choose. */
export const getSelfCheckList = endpoint<SelfCheckFormRow[]>('/vlmr/growup/4.1.100/getSelfCheckList')
/** One form, with its steps. */
export const selfCheckIntroduce = endpoint<SelfCheckForm>('/vlmr/growup/4.0.800/selfCheckIntroduce')
/** What is known already about the person whom the check is about. */
export const getSelfCheckUserInfo = endpoint<SelfCheckUserInfo>('/vlmr/growup/3.9.100/getSelfCheckUserInfo')
/** The symptoms. */
export const getSelfCheckItem = endpoint<SelfCheckQuestionGroups>('/vlmr/growup/3.9.100/getSelfCheckItem')
export const selfCheckHabitList = endpoint<HabitGroups>('/vlmr/growup/3.9.100/selfCheckHabitList')
export const getDiseaseList = endpoint<DiseaseGroup[] | null>('/vlmr/growup/4.1.100/getDiseaseList')
export const submitSelfCheck = endpoint<{ selfCheckId?: number }>('/vlmr/growup/3.9.100/submitSelfCheck')
/** Suggests an improvement of the texts about a symptom. */
export const submitPerfect = endpoint('/vlmr/growup/v1.0/submitPerfect')

// Results

/** The result of one check. */
export const getSelfCheckInfo = endpoint<SelfCheckResult>('/vlmr/growup/3.9.100/getSelfCheckInfo')
/** Compares two checks. */
export const getSelfCheckInfoContrast = endpoint<SelfCheckComparison>('/vlmr/growup/3.9.100/getSelfCheckInfoContrast')
/** What the picture of a result shows. */
export const getSelfCheckInfoImg = endpoint<SelfCheckPoster>('/vlmr/growup/getSelfCheckInfoImg')
/** Publishes a result in the learning circle. */
export const selfCheckLearningCircle = endpoint<TextVerdict>('/vlmr/growup/4.0.800/selfCheckLearningCircle')
/** The posts about a result. */
export const selfCheckRecord = endpoint<SelfCheckPost[]>('/vlmr/growup/4.0.800/selfCheckRecord')

// Whom the checks are about

/** The checks of one person. */
export const getUserCheckList = endpoint<PastCheck[]>('/vlmr/growup/3.9.100/getUserCheckList')
/** The checks of users who have accepted an invitation. */
export const invitationCheckList = endpoint<InvitedCheckRow[]>('/vlmr/growup/4.0.300/invitationCheckList')
/** The friends for whom the user has done a check. They need no account. */
export const getUserFriendList = endpoint<MemberFriend[]>('/vlmr/growup/3.9.100/getUserFriendList')
export const addOrUpdateMemberFriend = endpoint<{ friendId?: number }>('/vlmr/growup/3.9.100/addOrUpdateMemberFriend')

// The older version of self-checks. Its pages are only opened by links from outside the app.

/** The questions. */
export const startCheckSelf = endpoint<LegacySymptomGroups>('/vlmr/growup/v1.0/startCheckSelf')
export const submitCheckResult = endpoint<{ healthData?: { id?: number } }>('/vlmr/growup/v1.0/submitCheckResult')
/** The result of one check. */
export const checkSelf = endpoint<LegacyCheckResult>('/vlmr/growup/v1.0/checkSelf')
/** Compares two checks. */
export const checkSelfInfoContrast = endpoint<LegacyCheckComparison>('/vlmr/growup/v1.0/checkSelfInfoContrast')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  checkSelf as getCheckResult,
  checkSelfInfoContrast as compareChecks,
  getSelfCheckItem as getSymptoms,
  growUpIndex as getDashboard,
  selfCheckLearningCircle as publishResult,
  selfCheckRecord as getPostsAboutResult,
  startCheckSelf as getLegacyQuestions,
  submitPerfect as suggestImprovement,
}
