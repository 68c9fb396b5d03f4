/** The web pages that the app shows in a frame, and the endpoints that the app needs to open and share them. */

import { CAMPAIGN_SITE } from '../../src/apis/records/promotions'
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

const PROMOTIONS: Record<string, { promotionName: string; shareEnabled: number }> = {
  1: { promotionName: '家庭陪伴计划', shareEnabled: 1 },
  2: { promotionName: '陪伴计划内部预览', shareEnabled: 0 },
}

const livePageHandler = createPageHandler(createLivePage)

export default defineEndpoints({
  exchangeToken: createWebToken, // For live lessons and the website.
  exchangeH5Token: createWebToken, // For campaigns.

  /** How a campaign is shared, and what the page behind the shared link shows. */
  getSelectionActivityShare(call) {
    const { title, description, pictureName, isOnMainSite } = getWebCampaign(call)
    return {
      shareName: title,
      shareContent: description,
      type: isOnMainSite ? CAMPAIGN_SITE.MAIN : CAMPAIGN_SITE.CAMPAIGNS,
      shareImg: `/static/square/${pictureName}.png`,
      toShareImg: `/static/tall/${pictureName}.png`,
      toShareBut: '/static/campaign/join-button.png',
    }
  },

  /** A promotion, which consists of one long picture. */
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

  // Web pages on the site for campaigns. Their keys are paths on this server.
  '/campaign/pages/home/newDayActivity/NewDayActivity': createPageHandler(createLotteryPage),
  '/campaign/pages/grow/lanternFestival/LanternFestival': createPageHandler(createQuizPage),
  '/campaign/pages/closed/Closed': createPageHandler(createClosedCampaignPage),
  '/campaign/*': createPageHandler(createCampaignPage), // All other campaigns: paths without a * take precedence.

  // Web pages on the main site
  '/pages/home/outdoors/Outdoors': createPageHandler(createCampaignPage),
  '/site/readers': createPageHandler(createReadersPage),
  '/pages/home/live/Live': {
    raw(request, call, authenticate) {
      // The app adds `isApp` to the address. Without it, somebody has opened a shared link in a browser.
      if (!call.fields.isApp) return redirectToApp()
      return livePageHandler.raw(request, call, authenticate)
    },
  },
})
