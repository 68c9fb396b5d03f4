import { POST, type Fields } from '@/apis/http'

export const queryContestedRoleList = <T = unknown>(body?: Fields) =>
  POST<T>('/practice/honour/queryContestedRoleList', body)
export const submitCampaignFor = <T = unknown>(body?: Fields) => POST<T>('/practice/honour/submitCampaignFor', body)
export const honourWallPage = <T = unknown>(body?: Fields) => POST<T>('/practice/honour/honourWallPage', body)
export const honourWallDetail = <T = unknown>(body?: Fields) => POST<T>('/practice/honour/honourWallDetail', body)
export const userLike = <T = unknown>(body?: Fields) => POST<T>('/practice/honour/user/like', body)
