/** The endpoints for the home tab: its sections, its menu and its pop-up pictures. */

import { getCampMenuFields } from '../database/lessons/camps'
import { getHomePage } from '../database/home/homePage'
import { countUnreadMessages } from '../database/circle/messages'
import { getPlanBadge } from '../database/plans/plans'
import { defineEndpoints, rejectRequest } from '../core/endpoints'
import { defineTable } from '../core/database'
import { getSectionContent } from './sections'

interface PopupEvent {
  popupId: number
  eventType: 'SHOW' | 'CLICK'
  clientTime: string
}

/**
 * The app's reports that a user has seen (`SHOW`) or tapped (`CLICK`) a pop-up picture. The keys are their `eventId`.
 * If the app repeats a report, it replaces the first one.
 */
export const getPopupEvents = defineTable(() => new Map<string, PopupEvent>())

const isEventType = (text: string): text is PopupEvent['eventType'] => text === 'SHOW' || text === 'CLICK'

// `defineEndpoints` requires every field of a response, even if it has no value. So the optional fields start as
// `undefined`, and the entries that have them replace them.
const EMPTY_BANNER_FIELDS = { bannerArticleId: undefined, bannerCustomPath: undefined }
const EMPTY_MINI_PROGRAM_FIELDS = {
  miniProgramAppId: undefined,
  miniProgramOriginalId: undefined,
  miniProgramPagePath: undefined,
  miniProgramEnvVersion: undefined,
}
const EMPTY_POPUP_FIELDS = { ...EMPTY_MINI_PROGRAM_FIELDS, jumpType: undefined, isOpen: undefined }
const EMPTY_LINK_FIELDS = { ...EMPTY_MINI_PROGRAM_FIELDS, type: undefined }

export default defineEndpoints({
  getStudentMainList: ({ db, user }) => {
    const { sections, banners, popups, isGray } = getHomePage(db)
    return {
      classifyPojoList: sections.map((section) => {
        const { type, name, cateId, mainColumnId } = section
        return { type, name, cateId, mainColumnId, relevanceContent: getSectionContent(db, section) }
      }),
      mainBannerList: banners.map((banner) => ({ ...EMPTY_BANNER_FIELDS, ...banner })),
      popupPicturesList: popups.map((popup) => ({ ...EMPTY_POPUP_FIELDS, ...popup })),
      grayDisplaySwitch: isGray ? 1 : 0,
      unreadMessageNumber: user ? countUnreadMessages(db, user.userId) : 0,
    }
  },

  getQuickLinkList: ({ db, user }) => {
    const { menuLinks, mainColumnId } = getHomePage(db)
    return {
      quickLinkVOList: menuLinks.map((link) => ({ ...EMPTY_LINK_FIELDS, ...link })),
      mainColumnId,
      zarvicTrainingInfo: getCampMenuFields(),
      // The API calls plans "goals".
      haveUserGoal: getPlanBadge(db, user?.userId),
    }
  },

  reportPopupEvent: ({ db, fields }) => {
    const { eventType, displayId, eventId, clientTime } = fields
    const popupId = Number(fields.popupId)
    const isKnownPopup = getHomePage(db).popups.some(({ id }) => id === popupId)
    if (!isKnownPopup) rejectRequest('弹窗不存在')
    // The `displayId` stands for one appearance of the picture. Its events are named after it, such as `abc:CLICK`.
    const isEventIdValid = displayId && eventId === `${displayId}:${eventType}`
    if (!isEventType(eventType) || !isEventIdValid) rejectRequest('上报内容有误')
    getPopupEvents(db).set(eventId, { popupId, eventType, clientTime })
  },
})
