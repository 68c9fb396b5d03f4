/** Campaigns that are web pages. The lottery 1 and the quiz 11 also have pages in the app. */

import { throwRejection, type Call } from '../core/endpoints'
import { findByKey } from '../core/lists'

interface WebCampaign {
  title: string
  description: string
  /** The subject of the pictures with their variant, such as `nature-1`. */
  pictureName: string
  /** If true, the page is on the platform's main site instead of the site for campaigns. */
  isOnMainSite?: true
}

/** The campaigns, by the `activityId` that the app sends. */
const WEB_CAMPAIGNS: Record<string, WebCampaign> = {
  1: { title: '新的一天，从小任务开始', description: '每天完成两项小任务，领抽奖券赢好礼。', pictureName: 'nature-1' },
  11: { title: '元宵猜灯谜', description: '答对健康小灯谜，还有小礼物等着你。', pictureName: 'music-1' },
  21: { title: '亲子共读月', description: '每天二十分钟，和孩子读完一本书。', pictureName: 'reading-1' },
  22: {
    title: '周末去户外',
    description: '这个周末，把两小时留给阳光。',
    pictureName: 'sport-1',
    isOnMainSite: true,
  },
  23: { title: '夏日喝水挑战', description: '这个活动已经结束，下次再见。', pictureName: 'water-1' },
}

/** Returns the campaign that the app has requested, or rejects the request if there is none. */
export const getWebCampaign = ({ fields }: Call) =>
  findByKey(WEB_CAMPAIGNS, fields.activityId) ?? throwRejection('活动不存在')
