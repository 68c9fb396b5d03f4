/** Endpoints for team columns: columns that a whole team buys. */

import { endpoint } from './endpoint'
import type {
  TeamColumnIntro,
  TeamColumnList,
  TeamCourseDetail,
  TeamCourseList,
  TeamVideoDetail,
  TeamVideoList,
} from './records/team'

/**
 * The same name and path exist in `study.ts`, so a changed path has to be changed there too.
 */
export const getTeamColumnList = endpoint<TeamColumnList>('/vlmr/web/study/v3.7.200/getTeamColumnList')
/**
 * Typed as `TeamColumnIntro`, while `study.ts` uses `TeamColumnIntroduce`; switching the import
 * can change which fields compile.
 */
export const getTeamColumnIntroduce = endpoint<TeamColumnIntro>('/vlmr/web/study/v3.7.200/getTeamColumnIntroduce')
export const getTeamCourseList = endpoint<TeamCourseList>('/vlmr/web/study/v3.7.200/getTeamCourseList')
export const getTeamCourseDetail = endpoint<TeamCourseDetail>('/vlmr/web/study/v3.7.200/getTeamCourseDetail')
export const getTeamVideoList = endpoint<TeamVideoList>('/vlmr/web/study/v3.7.600/getTeamVideoList')
/**
 * Here, too, the type differs from the one in `study.ts`, which is `TeamVideoInfo`.
 */
export const getTeamVideoDetail = endpoint<TeamVideoDetail>('/vlmr/web/study/v3.7.600/getTeamVideoDetail')
