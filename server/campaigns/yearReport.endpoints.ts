import type { YearReport } from '@/apis/records/yearReport'
import { defineEndpoints, type Complete } from '../core/endpoints'
import { DAY, inMilliseconds } from '../core/time'
import { getCreditBalance } from '../database/account/credits'
import { getStudyMedals } from '../database/circle/honors'
import { getPeople } from '../database/circle/people'
import { getCatalogueLessons } from '../database/lessons/lessons'
import { getStudyTotals } from '../database/reports/reports'

/** The yearly report about what a user has learned. */

/** The real server has this many times as many users as the mock server. */
const REAL_USERS_PER_PERSON = 1873

/** Users who have studied at least this many lessons also see which lesson they have repeated most often. */
const MIN_LESSONS_FOR_FAVORITE = 20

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
    const { minutes, lessons } = getStudyTotals(db, userId)
    if (!minutes) return { ...NO_REPORT, nickName }

    // The report is about a fixed year, but the seed data always end today. So today counts as the last day of that
    // year.
    const endOfYear = Date.UTC(Number(fields.year) + 1, 0)
    const accountAge = db.now() - createdAt
    const medals = getStudyMedals(db, userId).filter(({ reachedLevel }) => reachedLevel > 0)
    const peopleWhoStudiedLess = getPeople(db).filter((person) => getStudyTotals(db, person.userId).minutes < minutes)
    return {
      haveReport: true,
      nickName,
      registerTime: inMilliseconds(endOfYear - accountAge),
      peerDay: Math.ceil(accountAge / DAY),
      learnTime: minutes,
      integral: getCreditBalance(db, userId),
      surpass: peopleWhoStudiedLess.length * REAL_USERS_PER_PERSON,
      pageNum: '/static/annual/keyword.png',
      courseNumber: lessons,
      audioNumber: Math.round(minutes / 6),
      videoNumber: Math.round(minutes / 20),
      publicNumber: Math.round(minutes / 30),
      repeatedCourseTitle: lessons >= MIN_LESSONS_FOR_FAVORITE ? getCatalogueLessons('course')[0].title : undefined,
      registrantsNumber: getPeople(db).length * REAL_USERS_PER_PERSON,
      medalCount: medals.length,
      medalList: medals.map(({ picture }) => origin + picture),
      witticism: {
        id: getCatalogueLessons('audio')[0].id,
        imgUrl: `${origin}/static/annual/closing.png`,
        title: `${origin}/static/annual/poster-${lessons}.png`,
      },
    }
  },

  /** The background music of the report. */
  '/static/annual/annual_audio_2023.mp3': {
    raw: () => new Response(null, { status: 302, headers: { location: '/media/report-music.mp3' } }),
  },
})
