/*
 * Builds a member's yearly study report from the world's learning, credit and medal records, and
 * redirects the request for its music. Without a member or study minutes, the report ends early
 * with the empty answer. Otherwise the minutes also yield the audio, video and public numbers, as
 * fixed fractions.
 */
import { creditsOf } from '../world/account/credits'
import { studyMedalsOf } from '../world/circle/honours'
import { learningOf } from '../world/reports/learning'
import { people } from '../world/circle/people'
import { family, type Said } from '../core/family'
import type { YearReport } from '@/apis/records/campaigns'
import { DAY, inMs } from '../core/time'
import { offered } from '../world/lessons/content'

/**
 * Spread this before setting `nickName`, or its undefined value would overwrite the name.
 */
const NO_REPORT: Said<YearReport> = {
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

/** Each person of this small world stands for so many learners. */
const CROWD = 1873

/**
 * `surpass` compares strictly, so ties and the member don't count: three people behind give 3 *
 * 1873 = 5619. Even a member with few lessons needs at least one offered audio, because
 * `witticism` reads the first one's id.
 */
export default family({
  getYearReport: ({ world, fields, member, origin }) => {
    if (!member) return NO_REPORT
    const { userId, nickName, created } = member
    const { minutes, lessons } = learningOf(world, userId)
    if (!minutes) return { ...NO_REPORT, nickName }
    // The world is dated from today and the report's year is fixed: here today counts as that year's last day.
    const together = world.now() - created
    // Midnight UTC on 1 January of the following year. For 2023, an account 10.5 days old gets a
    // registration at noon on 21 December 2023, and `peerDay` rounds up to 11.
    const yearsEnd = Date.UTC(Number(fields.year) + 1, 0)
    const medals = studyMedalsOf(world, userId).filter(({ level }) => level > 0)
    const behind = people(world).filter((one) => learningOf(world, one.userId).minutes < minutes)
    return {
      haveReport: true,
      nickName,
      registerTime: inMs(yearsEnd - together),
      peerDay: Math.ceil(together / DAY),
      learnTime: minutes,
      integral: creditsOf(world, userId),
      surpass: behind.length * CROWD,
      pageNum: '/static/annual/keyword.png',
      courseNumber: lessons,
      audioNumber: Math.round(minutes / 6),
      videoNumber: Math.round(minutes / 20),
      publicNumber: Math.round(minutes / 30),
      repeatedCourseTitle: lessons >= 20 ? offered('course')[0].title : undefined,
      registrantsNumber: people(world).length * CROWD,
      medalCount: medals.length,
      medalList: medals.map(({ picture }) => origin + picture),
      witticism: {
        id: offered('audio')[0].id,
        imgUrl: `${origin}/static/annual/closing.png`,
        title: `${origin}/static/annual/poster-${lessons}.png`,
      },
    }
  },

  '/static/annual/annual_audio_2023.mp3': {
    // The relative location keeps the client on the host it asked.
    raw: () => new Response(null, { status: 302, headers: { location: '/media/report-music.mp3' } }),
  },
})
