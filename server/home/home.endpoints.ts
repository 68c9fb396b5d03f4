import { SECTION } from '../../src/apis/records/home'
import { lessons, playsOf } from '../world/player/audio'
import { campsForMenu } from '../world/lessons/camps'
import { columnOf, experts, homePage, news, pieceOf, ranking, readsOf, type Kind } from '../world/lessons/content'
import type { Section } from '../world/home/homePage'
import { unreadMessages } from '../world/circle/messages'
import { targetsToday } from '../world/plans/plans'
import { family, refuse } from '../core/family'
import { slice, type World } from '../core/world'

/** The home tab: its sections, its menu, and what its pop-up pictures report. */

const inTenThousands = (count: number) => (count < 10_000 ? String(count) : `${(count / 10_000).toFixed(1)}万`)
const chosen = (kind: Kind, ids: number[] = []) => ids.flatMap((id) => pieceOf(kind, id) ?? [])

const RANKED = 4
function minutes(world: World) {
  return lessons
    .filter(({ word }) => word === 'audio')
    .map((one) => ({ ...one, reads: playsOf(world, 'audio', one.id) }))
}

const MINUTE = 3 // among the news; it has a section of its own

/** By the section's type. */
const contents: Record<Section['type'], (section: Section, world: World) => Record<string, unknown>> = {
  [SECTION.COURSES]: ({ ids }, world) => ({
    mainCourseList: chosen('course', ids).map((one) => ({
      courseId: one.id,
      courseLogo: one.cover,
      courseTitle: one.title,
      expertName: one.expert.name,
      readCounts: readsOf(world, one),
    })),
  }),
  [SECTION.TEACHERS]: ({ ids = [] }) => ({
    mainTeacherList: ids
      .flatMap((id) => columnOf(id) ?? [])
      .map(({ id, writerId, expert, learners }) => {
        const { name, job, motto, avatar } = experts.find((one) => one.id === expert)!
        return {
          columnId: id,
          writerId,
          teacherLogo: avatar,
          expertName: name,
          vision: motto,
          job,
          readCounts: learners,
        }
      }),
  }),
  [SECTION.MINUTES]: (_, world) => ({
    mainAudioList: minutes(world)
      .slice(-3)
      .reverse()
      .map(({ id, title, cover, created, reads }) => ({
        audioId: id,
        audioTitle: title,
        audioLogo: cover,
        audioCreateTime: created,
        audioReadCounts: reads,
      })),
  }),
  [SECTION.VIDEOS]: ({ ids }, world) => ({
    mainVideoList: chosen('video', ids).map((one) => ({
      videoId: one.id,
      videoLogo: one.cover,
      videoTitle: one.title,
      readCountsUnitTenThousand: inTenThousands(readsOf(world, one)),
    })),
  }),
  [SECTION.ARTICLES]: ({ ids }, world) => ({
    mainArticleList: chosen('article', ids).map((one) => ({
      articleId: one.id,
      articleLogo: one.cover,
      articleTitle: one.title,
      articleCreateTime: one.created,
      readCountsUnitTenThousand: inTenThousands(readsOf(world, one)),
    })),
  }),
  [SECTION.RANKINGS]: (_, world) => ({
    mainRankListVO: {
      courseRankList: ranking(world, 'course', RANKED),
      videoRankList: ranking(world, 'video', RANKED),
      audioRankList: ranking(world, 'audio', RANKED),
    },
  }),
  [SECTION.LECTURES]: ({ ids }, world) => ({
    mainPublicLectureList: chosen('publicLecture', ids).map((one) => ({
      publicLectureId: one.id,
      publicLectureLogo: one.expert.avatar,
      publicLectureTitle: one.title,
      publicLectureCompany: one.host,
      publicLectureCreateTime: one.created,
      publicLectureReadCounts: readsOf(world, one),
    })),
  }),
  [SECTION.NEWS]: () => ({
    mainWeeklyUpdatesList: news()
      .filter(({ resourceType }) => resourceType !== MINUTE)
      .slice(-3)
      .reverse()
      .map(({ id, resourceType, audioId, title, cover, created }) => ({
        id,
        type: resourceType,
        audioId,
        audioType: 29,
        unid: `${id}_${resourceType}`,
        title,
        showImg: cover,
        createTime: created,
      })),
  }),
  [SECTION.ENTRY]: ({ card }) => ({ jointBusiness: card }),
}

/** Showings and taps of the pop-up pictures, each once. */
export const popupEvents = slice(() => new Map<string, { popupId: number; eventType: string; clientTime: string }>())

const noMiniProgram = {
  miniProgramAppId: undefined,
  miniProgramOriginalId: undefined,
  miniProgramPagePath: undefined,
  miniProgramEnvVersion: undefined,
}

export default family({
  getStudentMainList: (call) => {
    const { sections, banners, popups, grey } = homePage(call.world)
    return {
      classifyPojoList: sections.map((section) => {
        const { type, name, cateId, mainColumnId } = section
        return { type, name, cateId, mainColumnId, relevanceContent: contents[type](section, call.world) }
      }),
      mainBannerList: banners.map((one) => ({ bannerArticleId: undefined, bannerCustomPath: undefined, ...one })),
      popupPicturesList: popups.map((one) => ({ ...noMiniProgram, jumpType: undefined, isOpen: undefined, ...one })),
      grayDisplaySwitch: grey ? 1 : 0,
      unreadMessageNumber: call.member ? unreadMessages(call.world, call.member.userId) : 0,
    }
  },

  getQuickLinkList: ({ world, member }) => {
    const { links, mainColumnId } = homePage(world)
    return {
      quickLinkVOList: links.map((one) => ({ ...noMiniProgram, type: undefined, ...one })),
      mainColumnId,
      zarvicTrainingInfo: campsForMenu(),
      haveUserGoal: targetsToday(world, member?.userId),
    }
  },

  reportPopupEvent: ({ world, fields }) => {
    const { popupId, eventType, displayId, eventId, clientTime } = fields
    if (!homePage(world).popups.some(({ id }) => id === Number(popupId)) || !['SHOW', 'CLICK'].includes(eventType))
      refuse(1, '弹窗不存在')
    if (!displayId || eventId !== `${displayId}:${eventType}`) refuse(1, '上报内容有误')
    popupEvents(world).set(eventId, { popupId: Number(popupId), eventType, clientTime })
  },
})
