/** The yearly report about what a user has learned. */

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

/** `Complete` requires that all fields are listed. */
const NO_REPORT: Complete<YearReport> = {
  haveReport: false,
  nickName: undefined,
  registerTime: undefined,
  peerDay: undefined,
  learnTime: undefined,
  integral: undefined,
  surpass: undefined,
  pageNum: undefined,
  courseNumber: undefined,
  audioNumber: undefined,
  videoNumber: undefined,
  publicNumber: undefined,
  repeatedCourseTitle: undefined,
  registrantsNumber: undefined,
  medalCount: undefined,
  medalList: undefined,
  witticism: undefined,
}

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
      peerDay: Math.ceil(accountAge / DAY),
      learnTime: minutes,
      integral: getCreditBalance(db, userId),
      surpass: countPeopleWhoStudiedLess(db, minutes) * USER_COUNT_FACTOR,
      // Unlike the other pictures, this one is a path, because the app adds the picture host.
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
        title: `${origin}/static/annual/poster-${lessonCount}.png`, // There is a picture for each number.
      },
    }
  },

  /** The background music of the report. */
  '/static/annual/annual_audio_2023.mp3': {
    raw: () => new Response(null, { status: 302, headers: { location: '/media/report-music.mp3' } }),
  },
})
