/** Endpoints for practical classes. */

import { endpoint } from './endpoint'
import type { Envelope } from './http'
import type { CadrePage, CadreRole, ListedStudent } from './records/cadres'
import type {
  ClassRole,
  Diploma,
  PracticeHome,
  PracticeLesson,
  ShareDetail,
  StrategyActivities,
  Topic,
} from './records/practice'

export const getPracticeMainList = endpoint<PracticeHome | null>('/vlmr/study/practice/getPracticeMainList')
export const getOnlinePractice = endpoint<StrategyActivities>('/vlmr/study/practice/3.8.400/getOnlinePractice')

export const getPracticeApply = endpoint('/vlmr/study/practice/getPracticeApply')

export const getPersonnelManagement = endpoint<CadrePage | null>('/vlmr/study/practice/getPersonnelManagementList')
export const getPracticeStudent = endpoint<{ studentListBeanList?: ListedStudent[] } | null>(
  '/vlmr/study/practice/getPracticeStudentList',
)
export const getAllClassCadreRole = endpoint<{ allClassCadreBeanList?: CadreRole[] } | null>(
  '/vlmr/study/practice/getAllClassCadreRoleList_V2',
)
export const getupdateStud = endpoint<Envelope>('/vlmr/study/practice/updateStudentRole')

export const queryContestedRoleList = endpoint<ClassRole[] | null>('/practice/honour/queryContestedRoleList')
export const submitCampaignFor = endpoint('/practice/honour/submitCampaignFor')

export const createDiploma = endpoint('/vlmr/study/practice/createDiploma')
export const getHonorDetail = endpoint<Diploma>('/vlmr/study/practice/getHonorDetail')
export const getPracticeExamDetail = endpoint<Diploma>('/vlmr/study/practice/getExamDetail')

export const practiceCourseDetail = endpoint<PracticeLesson | null>('/vlmr/study/practice/practiceCourseDetail')
export const publicityDetail = endpoint<Topic | null>('/vlmr/study/v1.0/publicityDetail')
export const addVideoPlayCount = endpoint('/vlmr/study/v1.0/addVideoPlayCount')

export const getShareDetailData = endpoint<ShareDetail>('/vlmr/study/practice/getMyShare')
