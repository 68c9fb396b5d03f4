import { defineEndpoints } from '../core/endpoints'
import { findByKey } from '../core/lists'
import { createPageHandler, redirectToApp } from '../core/webPage'
import { createWebToken } from './webAccess'
import { getWebCampaign } from './webCampaigns'
import {
  createCampaignPage,
  createClosedCampaignPage,
  createLivePage,
  createLotteryPage,
  createQuizPage,
  createReadersPage,
} from './webPages'

/** Web pages that the app shows in a frame, and what it needs to open and share them. */

/** The values of `type`: where the web page of a campaign is. */
const CAMPAIGN_SITE = 1
const MAIN_SITE = 2

const PROMOTIONS: Record<string, { promotionName: string; shareEnabled: number }> = {
  1: { promotionName: '家庭陪伴计划', shareEnabled: 1 },
  2: { promotionName: '陪伴计划内部预览', shareEnabled: 0 },
}

const livePage = createPageHandler(createLivePage)

export default defineEndpoints({
  exchangeToken: createWebToken,
  exchangeH5Token: createWebToken,

  getSelectionActivityShare(call) {
    const { title, description, pictureName, isOnMainSite } = getWebCampaign(call)
    return {
      shareName: title,
      shareContent: description,
      type: isOnMainSite ? MAIN_SITE : CAMPAIGN_SITE,
      shareImg: `/static/square/${pictureName}.png`,
      toShareImg: `/static/tall/${pictureName}.png`,
      toShareBut: '/static/campaign/join-button.png',
    }
  },

  getAccompanyPromotionDetail({ fields }) {
    const promotion = findByKey(PROMOTIONS, fields.id)
    if (!promotion) return null
    return {
      ...promotion,
      longImageUrl: '/static/campaign/promotion.png',
      shareTitle: promotion.promotionName,
      shareContent: '二十一天，有人陪你一起改变。',
      shareImageUrl: '/static/square/family-1.png',
    }
  },

  // The site for campaigns
  '/campaign/pages/home/newDayActivity/NewDayActivity': createPageHandler(createLotteryPage),
  '/campaign/pages/grow/lanternFestival/LanternFestival': createPageHandler(createQuizPage),
  '/campaign/pages/closed/Closed': createPageHandler(createClosedCampaignPage),
  '/campaign/*': createPageHandler(createCampaignPage),

  // The main site
  '/pages/home/outdoors/Outdoors': createPageHandler(createCampaignPage),
  '/site/readers': createPageHandler(createReadersPage),
  /** The app adds `isApp` to the address. Links that users have shared don't contain it. They open the app. */
  '/pages/home/live/Live': {
    raw: (request, call, authenticate) =>
      call.fields.isApp ? livePage.raw(request, call, authenticate) : redirectToApp(),
  },
})
