/** Endpoints for the page that looks back on a practical class. The names are the platform's: see `endpoint.ts`. */

import { endpoint } from './endpoint'
import type { ClassPhotos, ClassReview } from './records/classReview'

/** The figures and texts about the class. */
export const getTrainDetail = endpoint<ClassReview | null>(
  '/vlmr/study/practice/3.8.400/onlinePractice/memoryLiveDataDetail',
)
/** The photos of the class, in spite of the name. */
export const examRegistrationReview = endpoint<ClassPhotos | null>('/vlmr/web/study/v4.3.700/getWonderfulList')

// The server's names of these endpoints mislead. Import them under names that say what they do.
export { examRegistrationReview as getClassPhotos, getTrainDetail as getClassSummary }
