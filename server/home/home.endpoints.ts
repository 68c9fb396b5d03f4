/** The endpoints for the home tab: its sections, its menu and its pop-up pictures. */

import type { SectionContent } from '../../src/apis/records/homeSections'
import { defineTable } from '../core/database'
import { defineEndpoints, throwRejection, type Complete } from '../core/endpoints'
import { countUnreadMessages } from '../database/circle/messages'
import { getHomePage } from '../database/home/homePage'
import { getCampMenuFields } from '../database/lessons/camps'
import { getPlanSummary } from '../database/plans/plans'
import { createSectionContent } from './sections'

interface PopupEvent {
  popupId: number
  eventType: 'SHOW' | 'CLICK'
  clientTime: string
}

/**
 * The app's reports that a user has seen (`SHOW`) or tapped (`CLICK`) a pop-up picture. The keys are their `eventId`. A
 * repeated report replaces the first one.
 */
export const getPopupEvents = defineTable(() => new Map<string, PopupEvent>())

const isEventType = (text: string): text is PopupEvent['eventType'] => text === 'SHOW' || text === 'CLICK'

// TypeScript requires a response to list all of its fields, see `defineEndpoints`. These are the optional fields of
// banners, pop-up pictures and menu links. They are `undefined` unless the seed data has a value.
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
  /** The content of the home tab. */
  getStudentMainList: ({ db, user }) => {
    const { sections, banners, popups, isGray } = getHomePage(db)
    return {
      classifyPojoList: sections.map((section) => {
        const { type, name, cateId, mainColumnId } = section
        // Each section has only the fields that fit its type.
        const relevanceContent = createSectionContent(db, section) as Complete<SectionContent>
        return { type, name, cateId, mainColumnId, relevanceContent }
      }),
      mainBannerList: banners.map((banner) => ({ ...EMPTY_BANNER_FIELDS, ...banner })),
      popupPicturesList: popups.map((popup) => ({ ...EMPTY_POPUP_FIELDS, ...popup })),
      grayDisplaySwitch: isGray ? 1 : 0,
      unreadMessageNumber: user ? countUnreadMessages(db, user.userId) : 0,
    }
  },

  /** The menu of the home tab. */
  getQuickLinkList: ({ db, user }) => {
    const { menuLinks, mainColumnId } = getHomePage(db)
    return {
      quickLinkVOList: menuLinks.map((link) => ({ ...EMPTY_LINK_FIELDS, ...link })),
      mainColumnId,
      // In the API, camps are "trainings", and plans are "goals".
      zarvicTrainingInfo: getCampMenuFields(),
      haveUserGoal: getPlanSummary(db, user?.userId),
    }
  },

  reportPopupEvent: ({ db, fields }) => {
    const { eventType, displayId, eventId, clientTime } = fields
    const popupId = Number(fields.popupId)
    const isKnownPopup = getHomePage(db).popups.some(({ id }) => id === popupId)
    if (!isKnownPopup) return throwRejection('弹窗不存在')
    // The `displayId` stands for one appearance of the picture. Its events are named after it, such as `abc:CLICK`.
    const isEventIdValid = displayId !== '' && eventId === `${displayId}:${eventType}`
    if (!isEventType(eventType) || !isEventIdValid) return throwRejection('上报内容有误')
    getPopupEvents(db).set(eventId, { popupId, eventType, clientTime })
  },
})
