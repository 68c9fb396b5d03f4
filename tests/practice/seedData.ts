/** Ids in the mock server's seed data of practical classes, and the paths of pages that need them. */

/**
 * An activity, which is one run of a practical class: here, the online class about children's sleep. It is on its
 * fourth day, and has 21 days.
 */
export const SLEEP_ACTIVITY_ID = 301
export const UPCOMING_SLEEP_ACTIVITY_ID = 302

/** The class to which the students of `SLEEP_ACTIVITY_ID` belong. */
export const SLEEP_CLASS_ID = 3011

/** The user `main` is the monitor of this class. */
export const MAIN_STUDENT_ID = 301001
export const COACH_USER_ID = 1008

/** One of the courses that the students of this class learn. */
export const SLEEP_COURSE_ID = 2001

/** An activity of the class programme, which is also called a period. The programme has a home page of its own. */
export const PROGRAMME_PERIOD_ID = 401
export const FINISHED_PROGRAMME_PERIOD_ID = 403

export const HOME_PAGE = '/pages/practicalUser/registeredHome/RegisteredHome'
export const ACTIVITIES_PAGE = '/pages/practicalUser/activityList/ActivityList'
