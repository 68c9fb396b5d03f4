/** The endpoint for the yearly report about what a user has learned. */

import type { YearReport } from '@/apis/records/yearReport'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { DAY, sendAsMilliseconds } from '../core/time'
import { getCreditBalance } from '../database/account/credits'
import { getStudyMedals } from '../database/circle/medals'
import { getPeople } from '../database/circle/people'
import { getListedLessons } from '../database/lessons/lessons'
import { countPeopleWhoStudiedLess, getStudyStatistics } from '../database/reports/reports'

/** Multiplies the mock server's few users, so that the report shows realistic numbers. */
const USER_COUNT_FACTOR = 1873

/** Users who have studied at least this many lessons also see which lesson they have repeated most often. */
const MIN_LESSONS_FOR_FAVORITE = 20

/** The response for users who haven't studied in that year. The real server leaves out the other fields, too. */
const NO_REPORT = { haveReport: false } as Complete<YearReport>

export default defineEndpoints({
  getYearReport({ db, fields, user, origin }) {
    if (!user) return NO_REPORT
    const { userId, nickName, createdAt } = user
    const { minutes, lessons: lessonCount } = getStudyStatistics(db, userId)
    if (!minutes) return { ...NO_REPORT, nickName }

    // The dates in the seed data are relative to today, but the report is about a past year. So the report moves the
    // dates: today becomes the last day of its year.
    const lastDayOfYear = new Date(Number(fields.year), 11, 31).getTime()
    const accountAge = db.now() - createdAt
    // Level 0 means that the user hasn't earned the medal yet.
    const medals = getStudyMedals(db, userId).filter(({ reachedLevel }) => reachedLevel > 0)
    return {
      haveReport: true,
      nickName,
      registerTime: sendAsMilliseconds(lastDayOfYear - accountAge),
      peerDay: Math.ceil(accountAge / DAY), // The days since the registration.
      learnTime: minutes,
      integral: getCreditBalance(db, userId),
      surpass: countPeopleWhoStudiedLess(db, minutes) * USER_COUNT_FACTOR,
      // Despite its name, this is a picture. Unlike the others, it is a path, because the app adds the picture host.
      pageNum: '/static/annual/keyword.png',
      courseNumber: lessonCount,
      // The mock server doesn't count these separately, so it derives plausible numbers.
      audioNumber: Math.round(minutes / 6),
      videoNumber: Math.round(minutes / 20),
      publicNumber: Math.round(minutes / 30),
      // The mock server doesn't record which lesson the user has repeated, so it names the first one.
      repeatedCourseTitle: lessonCount >= MIN_LESSONS_FOR_FAVORITE ? getListedLessons('course')[0].title : undefined,
      registrantsNumber: getPeople(db).length * USER_COUNT_FACTOR,
      medalCount: medals.length,
      medalList: medals.map(({ picture }) => origin + picture),
      witticism: {
        id: getListedLessons('audio')[0].id,
        imgUrl: `${origin}/static/annual/closing.png`,
        // Despite its name, this is the picture for sharing. The mock server draws one for any number.
        title: `${origin}/static/annual/poster-${lessonCount}.png`,
      },
    }
  },

  /** The background music of the report. */
  '/static/annual/annual_audio_2023.mp3': {
    raw: () => new Response(null, { status: 302, headers: { location: '/media/report-music.mp3' } }),
  },
})
