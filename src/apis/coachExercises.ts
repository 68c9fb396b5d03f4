/**
 * Endpoints for speaking exercises, which the server calls "training". Coaches see who has done which. The names are
 * the platform's: see `endpoint.ts`.
 */

import { endpoint } from './endpoint'
import type { CoachPermission, TraineePage, SpeakingExercise } from './records/coachExercises'

/** Which kinds of exercises the user can see as a coach. */
export const loadCoachPermission = endpoint<CoachPermission>('/study/train/loadCoachPermission')
/** The users who have done exercises. */
export const getTrainList = endpoint<TraineePage>('/vlmr/web/study/4.1.440/getTrainList')
/** The exercises of one user. */
export const userTrainingDetail = endpoint<SpeakingExercise[] | null>('/vlmr/web/member/v4.1.480/userTrainingDetail')
