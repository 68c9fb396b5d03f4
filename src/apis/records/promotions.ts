/** Pages that promote or share a campaign. Field names are the server's. */

import type { CodeOf } from '@/utils/codes'

/** A promotion (陪伴计划), which the page shows as one long picture. */
export interface AccompanyPromotion {
  /** Missing if the promotion was withdrawn. */
  longImageUrl?: string
  promotionName?: string
  /** Users can share the promotion only if this is 1. */
  shareEnabled?: number | string
  shareTitle?: string
  shareContent?: string
  shareImageUrl?: string
}

/** The site that has the web page of a campaign. */
export const CAMPAIGN_SITE = { CAMPAIGNS: 1, MAIN: 2 } as const

/** How a campaign is shared, and what the page behind the shared link shows. */
export interface CampaignShare {
  shareName?: string
  shareContent?: string
  /** The small picture in the shared message. */
  shareImg?: string
  /** The large picture on the page behind the link. */
  toShareImg?: string
  /** The picture on the button of that page. */
  toShareBut?: string
  type?: CodeOf<typeof CAMPAIGN_SITE>
}

// The platform's name for this type.
export type { CampaignShare as SelectionActivityShare }
