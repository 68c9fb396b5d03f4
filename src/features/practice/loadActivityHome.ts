import type { RequestOptions } from '@/apis/http'
import { getPracticeMainList } from '@/apis/practice'

/** The app sends the same values in every request. */
const CONSTANT_FIELDS = { type: 0, version: 2 }

/** Loads the home page that an activity, which is one run of a practical class, has for its students. */
export const loadActivityHome = (activityId: number, options?: RequestOptions) =>
  getPracticeMainList({ activiteId: activityId, ...CONSTANT_FIELDS }, options)
