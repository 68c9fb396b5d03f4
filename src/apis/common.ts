import { POST, type Fields } from '@/apis/http'

export const getQiniuToken = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/getQiniuToken', body)
export const getAliOssToken = <T = unknown>(body?: Fields) => POST<T>('/vlmr/web/getAliOssSignature', body)

export const shopAntiFake = <T = unknown>(body?: Fields) => POST<T>('/vlmr/base/shopAntiFake', body)
export const agreementSetting = <T = unknown>(body?: Fields) => POST<T>('/vlmr/base/agreementSetting', body)
export const getUpgradeInfo = <T = unknown>(body?: Fields) => POST<T>('/vlmr/base/4.1.431/getUpgradeInfo', body)

export const businessIntroductionPage = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/business/introduction/page', body)
export const businessIntroductionDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/business/introduction/detail', body)

export const getAccompanyPromotionDetail = <T = unknown>(body?: Fields) =>
  POST<T>('/vlmr/accompany/4.4.407/promotion/detail', body, { ignoreToast: true })

export const savePointLog = <T = unknown>(body?: Fields) => POST<T>('/client/savePointLog', body)

export const exchange = <T = unknown>(body?: Fields) => POST<T>('/slink/exchange', body)
