/** Endpoints for self-checks of the user's health. */

import { endpoint } from './endpoint'
import type {
  DiseaseGroup,
  GrowUpIndex,
  HabitGroups,
  InvitedCheckRow,
  LegacyCheckContrast,
  LegacyCheckResult,
  LegacyItemGroups,
  MemberFriend,
  PostVerdict,
  SelfCheckContrast,
  SelfCheckForm,
  SelfCheckFormRow,
  SelfCheckPoster,
  SelfCheckQuestionGroups,
  SelfCheckRecordItem,
  SelfCheckResult,
  SelfCheckUserInfo,
  UserCheckRecord,
} from './records/selfCheck'

export const growUpIndex = endpoint<GrowUpIndex>('/vlmr/growup/v1.0/growUpIndex')

export const submitCheckResult = endpoint<{ healthData?: { id?: number } }>('/vlmr/growup/v1.0/submitCheckResult')
export const startCheckSelf = endpoint<LegacyItemGroups>('/vlmr/growup/v1.0/startCheckSelf')
export const checkSelf = endpoint<LegacyCheckResult>('/vlmr/growup/v1.0/checkSelf')
export const checkSelfInfoContrast = endpoint<LegacyCheckContrast>('/vlmr/growup/v1.0/checkSelfInfoContrast')

export const addOrUpdateMemberFriend = endpoint<{ friendId?: number }>('/vlmr/growup/3.9.100/addOrUpdateMemberFriend')
export const getUserCheckList = endpoint<UserCheckRecord[]>('/vlmr/growup/3.9.100/getUserCheckList')
export const getUserFriendList = endpoint<MemberFriend[]>('/vlmr/growup/3.9.100/getUserFriendList')
export const invitationCheckList = endpoint<InvitedCheckRow[]>('/vlmr/growup/4.0.300/invitationCheckList')

export const getSelfCheckItem = endpoint<SelfCheckQuestionGroups>('/vlmr/growup/3.9.100/getSelfCheckItem')
export const getSelfCheckUserInfo = endpoint<SelfCheckUserInfo>('/vlmr/growup/3.9.100/getSelfCheckUserInfo')
export const selfCheckHabitList = endpoint<HabitGroups>('/vlmr/growup/3.9.100/selfCheckHabitList')
export const submitSelfCheck = endpoint<{ selfCheckId?: number }>('/vlmr/growup/3.9.100/submitSelfCheck')
export const selfCheckIntroduce = endpoint<SelfCheckForm>('/vlmr/growup/4.0.800/selfCheckIntroduce')
export const getSelfCheckList = endpoint<SelfCheckFormRow[]>('/vlmr/growup/4.1.100/getSelfCheckList')
export const getDiseaseList = endpoint<DiseaseGroup[] | null>('/vlmr/growup/4.1.100/getDiseaseList')

export const submitPerfect = endpoint('/vlmr/growup/v1.0/submitPerfect')
export const getSelfCheckInfo = endpoint<SelfCheckResult>('/vlmr/growup/3.9.100/getSelfCheckInfo')
export const getSelfCheckInfoContrast = endpoint<SelfCheckContrast>('/vlmr/growup/3.9.100/getSelfCheckInfoContrast')
export const selfCheckLearningCircle = endpoint<PostVerdict>('/vlmr/growup/4.0.800/selfCheckLearningCircle')
export const selfCheckRecord = endpoint<SelfCheckRecordItem[]>('/vlmr/growup/4.0.800/selfCheckRecord')
export const getSelfCheckInfoImg = endpoint<SelfCheckPoster>('/vlmr/growup/getSelfCheckInfoImg')
