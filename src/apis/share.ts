/** Endpoints that provide what users share, and count how often they do. */

import { endpoint } from './endpoint'
import type { ShareSettings } from './records/share'

export const getShareSetting = endpoint<ShareSettings | null>('/vlmr/growup/v1.0/getShareSetting')
export const postShareCountAdd = endpoint('/vlmr/learning/circle/postShareCountAdd', { ignoreToast: true })
export const savePointLog = endpoint('/client/savePointLog')
export const shareTimesCount = endpoint('/vlmr/study/interactLearning/3.8.800/shareTimesCount')
export const addMemberShare = endpoint('/vlmr/study/practice/addMemberShare')
