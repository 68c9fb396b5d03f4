import { getCampMenuFields } from '../database/lessons/camps'
import { getHomePage } from '../database/home/homePage'
import { countUnreadMessages } from '../database/circle/messages'
import { getPlanBadge } from '../database/plans/plans'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { defineTable } from '../core/database'
import { getSectionContent } from './sections'

/** The home tab: its sections, its menu and its pop-up pictures. */

interface PopupEvent {
  popupId: number
  eventType: 'SHOW' | 'CLICK'
  clientTime: string
}

/**
 * The pop-up pictures that users have seen and tapped, by the `eventId` in the app's report. A repeated report replaces
 * the first one.
 */
export const getPopupEvents = defineTable(() => new Map<string, PopupEvent>())

const isEventType = (text: string): text is PopupEvent['eventType'] => text === 'SHOW' || text === 'CLICK'

/** For links that don't open a mini program. Responses have to contain every field of their type. */
const NO_MINI_PROGRAM = {
  miniProgramAppId: undefined,
  miniProgramOriginalId: undefined,
  miniProgramPagePath: undefined,
  miniProgramEnvVersion: undefined,
}

export default defineEndpoints({
  getStudentMainList: ({ db, user }) => {
    const { sections, banners, popups, isGray } = getHomePage(db)
    return {
      classifyPojoList: sections.map((section) => {
        const { type, name, cateId, mainColumnId } = section
        return { type, name, cateId, mainColumnId, relevanceContent: getSectionContent(section, db) }
      }),
      mainBannerList: banners.map((banner) => ({
        bannerArticleId: undefined,
        bannerCustomPath: undefined,
        ...banner,
      })),
      popupPicturesList: popups.map((popup) => ({
        ...NO_MINI_PROGRAM,
        jumpType: undefined,
        isOpen: undefined,
        ...popup,
      })),
      grayDisplaySwitch: isGray ? 1 : 0,
      unreadMessageNumber: user ? countUnreadMessages(db, user.userId) : 0,
    }
  },

  getQuickLinkList: ({ db, user }) => {
    const { links, mainColumnId } = getHomePage(db)
    return {
      quickLinkVOList: links.map((link) => ({ ...NO_MINI_PROGRAM, type: undefined, ...link })),
      mainColumnId,
      zarvicTrainingInfo: getCampMenuFields(),
      haveUserGoal: getPlanBadge(db, user?.userId),
    }
  },

  reportPopupEvent: ({ db, fields }) => {
    const { popupId, eventType, displayId, eventId, clientTime } = fields
    const isPopup = getHomePage(db).popups.some(({ id }) => id === Number(popupId))
    if (!isPopup || !isEventType(eventType)) rejectRequest('弹窗不存在')
    if (!displayId || eventId !== `${displayId}:${eventType}`) rejectRequest('上报内容有误')
    getPopupEvents(db).set(eventId, { popupId: Number(popupId), eventType, clientTime })
  },
})
