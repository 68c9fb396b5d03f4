import { endpoint } from './endpoint'
import type { AccompanyPromotion, AntiFakeResult } from './records/campaigns'
import type { BusinessIntroductionRecord } from './records/account'
import type { UploadPass } from './records/uploads'

/** Endpoints that several subjects use, such as those for uploads. */

export const getQiniuToken = endpoint('/vlmr/web/getQiniuToken')
export const getAliOssToken = endpoint<UploadPass>('/vlmr/web/getAliOssSignature')

export const shopAntiFake = endpoint<AntiFakeResult>('/vlmr/base/shopAntiFake')
export const agreementSetting = endpoint<{ agreementVo?: { content?: string } | null } | null>(
  '/vlmr/base/agreementSetting',
)

export const businessIntroductionPage = endpoint<{ records?: BusinessIntroductionRecord[] }>(
  '/vlmr/business/introduction/page',
)
export const businessIntroductionDetail = endpoint<BusinessIntroductionRecord>('/vlmr/business/introduction/detail')

export const getAccompanyPromotionDetail = endpoint<AccompanyPromotion | null>(
  '/vlmr/accompany/4.4.407/promotion/detail',
  { ignoreToast: true },
)

export const exchange = endpoint('/slink/exchange')
