/**
 * The class and the training camp that the user has opened last. Their pages store them. The player and pages that were
 * opened without these ids read them.
 */

import { defineStoredValue } from '@/platform/storedValue'

type Id = number | string

/** Id of the class. The server calls one run of a class an activity. The home tab removes the id. */
export const currentActivityId = defineStoredValue<Id>('activityId')

/** The user's id as a student of that class. */
export const currentStudentId = defineStoredValue<Id>('studentId')

export const currentCampId = defineStoredValue<Id>('zarvicTrainingId')
