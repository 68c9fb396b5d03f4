/**
 * Endpoints for practical classes: their lessons, certificates and class officers. The names are the platform's: see
 * `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { Envelope } from './http'
import type { ClassMemberPage, ClassOfficerRole, ClassOfficerCandidate } from './records/classOfficers'
import type {
  ClassRole,
  Diploma,
  PracticeHome,
  PracticeLesson,
  PracticeShareItem,
  StudentStory,
  StrategyActivities,
  VideoOrArticle,
} from './records/practice'

// Activities. A class is held again and again, and each run is an activity with its own dates and students.

/** The activities of one class. */
export const getOnlinePractice = endpoint<StrategyActivities>('/vlmr/study/practice/3.8.400/getOnlinePractice')
/** The home page of an activity, for its students. */
export const getPracticeMainList = endpoint<PracticeHome | null>('/vlmr/study/practice/getPracticeMainList')
/** Applies for a place in a class, in spite of the name. */
export const getPracticeApply = endpoint('/vlmr/study/practice/getPracticeApply')

// Lessons

export const practiceCourseDetail = endpoint<PracticeLesson | null>('/vlmr/study/practice/practiceCourseDetail')
/** The video or the illustrated text that belongs to a lesson. */
export const publicityDetail = endpoint<VideoOrArticle | null>('/vlmr/study/v1.0/publicityDetail')
export const addVideoPlayCount = endpoint('/vlmr/study/v1.0/addVideoPlayCount')

// What students write about their class

/** The texts of the user. */
export const getPracticeShareList = endpoint<{ practiceShareList?: PracticeShareItem[] }>(
  '/vlmr/study/practice/getPracticeShareList',
)
/** The text of one student, with the comments of the teachers. */
export const getShareDetailData = endpoint<StudentStory>('/vlmr/study/practice/getMyShare')

// Certificates, which the server also calls "diploma" and "honor"

/** Claims a certificate. Before that, the user can't open it. */
export const createDiploma = endpoint('/vlmr/study/practice/createDiploma')
/** One certificate. */
export const getHonorDetail = endpoint<Diploma>('/vlmr/study/practice/getHonorDetail')
/** The user's certificate for the exam. */
export const getPracticeExamDetail = endpoint<Diploma>('/vlmr/study/practice/getExamDetail')

// Class officers: students with a role in their class, such as the monitor

/** The students of a class, or only its officers. */
export const getPersonnelManagement = endpoint<ClassMemberPage | null>(
  '/vlmr/study/practice/getPersonnelManagementList',
)
/** Searches the students of a class. */
export const getPracticeStudent = endpoint<{ studentListBeanList?: ClassOfficerCandidate[] } | null>(
  '/vlmr/study/practice/getPracticeStudentList',
)
/** The roles that class officers can have. */
export const getAllClassCadreRole = endpoint<{ allClassCadreBeanList?: ClassOfficerRole[] } | null>(
  '/vlmr/study/practice/getAllClassCadreRoleList_V2',
)
/** Gives a role to students. */
export const getupdateStud = endpoint<Envelope>('/vlmr/study/practice/updateStudentRole')
/** The roles for which a user can apply after paying for a class. */
export const queryContestedRoleList = endpoint<ClassRole[] | null>('/practice/honour/queryContestedRoleList')
/** Applies for such a role. */
export const submitCampaignFor = endpoint('/practice/honour/submitCampaignFor')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export {
  getHonorDetail as getCertificate,
  getPersonnelManagement as getClassMembers,
  getPracticeApply as sendPracticeApplication,
  getShareDetailData as getStudentStory,
  getupdateStud as updateRole,
  publicityDetail as getTopicDetail,
  submitCampaignFor as applyForClassRole,
}
