import { endpoint } from './endpoint'
import type { ClassRole } from './records/practice'

/** Endpoints for the wall of fame of a practical class. */

export const queryContestedRoleList = endpoint<ClassRole[] | null>('/practice/honour/queryContestedRoleList')
export const submitCampaignFor = endpoint('/practice/honour/submitCampaignFor')
export const honourWallPage = endpoint('/practice/honour/honourWallPage')
export const honourWallDetail = endpoint('/practice/honour/honourWallDetail')
export const userLike = endpoint('/practice/honour/user/like')
