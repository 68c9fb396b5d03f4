/**
 * Opens links that the server sends: plain ones, and "quick links", the records behind the entries of menus and
 * pop-ups.
 */

import { config } from '@/config'
import { parseRoute, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isWechatInstalled, launchMiniProgram } from '@/platform/miniProgram'
import { openDialer } from '@/platform/phoneCall'
import { defineStoredValue } from '@/platform/storedValue'
import { getMiniProgramType } from '@/utils/miniProgram'
import { isHttpUrl } from '@/utils/origins'
import { addTrafficSource, type QuickLink } from '@/utils/vlmrAi'
import { openLinkedPage } from './shortVideos'
import { isLiveRoomUrl } from './live/sites'
import { openLiveWebview } from './live/webview'

/** The address that the page `ShopWebView` opens. Despite its name, that page shows any website, not only the shop. */
export const webPageUrl = defineStoredValue<string>('shopLinkUrl')

/** Tells Vlmr AI, a companion product, that its visitor comes from the app. Links to other products don't get this. */
const TRAFFIC_SOURCE = 'app'

/** The `type` of a quick link that leads to a mini program in WeChat. */
const QUICK_LINK_TYPE_MINI_PROGRAM = 3

/** Opens any link that the server has sent: a phone number, a page of the app, a live room or a web page. */
export async function followLink(link: string): Promise<void> {
  const address = addMissingScheme(link.trim())
  if (/^tel:/i.test(address)) {
    await dialLink(address)
  } else if (!isHttpUrl(address)) {
    await openLinkedPage(parseRoute(address))
  } else if (isLiveRoomUrl(address, config.liveDomain)) {
    await openLiveWebview(address)
  } else {
    webPageUrl.set(address)
    await push('pages/grow/shopWebView/ShopWebView')
  }
}

/** Completes web addresses such as "www.example.com" and "//example.com". */
function addMissingScheme(link: string): string {
  if (/^www\./i.test(link)) return `https://${link}`
  if (/^\/\/[^/]/.test(link)) return `https:${link}`
  return link
}

/** Dials the number of a link such as "tel:400-123%20456;ext=7". The extension is left out. */
async function dialLink(telLink: string) {
  try {
    const [phoneNumber] = decodeURIComponent(telLink.slice('tel:'.length)).split(';')
    await openDialer(phoneNumber.replace(/[^\d+-]/g, ''))
  } catch {
    toast('拨打失败')
  }
}

/** Opens the mini program of a quick link. If it has none, or WeChat can't open it, opens the URL instead. */
export async function openQuickLink(quickLink: QuickLink): Promise<void> {
  if (Number(quickLink.type) === QUICK_LINK_TYPE_MINI_PROGRAM) {
    const hasOpened = await openMiniProgramQuickLink(quickLink)
    if (hasOpened) return
  }
  await openQuickLinkFallback(quickLink)
}

/** Returns whether WeChat has opened the mini program. */
async function openMiniProgramQuickLink(quickLink: QuickLink): Promise<boolean> {
  const { miniProgramAppId: appId, miniProgramOriginalId: originalId, miniProgramPagePath: pagePath } = quickLink
  if (!appId || !originalId || !pagePath) return false
  if (!(await isWechatInstalled())) {
    toast('请先安装微信')
    return false
  }
  const path = addTrafficSource(pagePath, TRAFFIC_SOURCE, quickLink, config.vlmrAi)
  // WeChat's `type` is the version of the mini program, such as the released one. It isn't the type of the quick link.
  const versionType = getMiniProgramType(quickLink.miniProgramEnvVersion)
  try {
    await launchMiniProgram({ originalId, path, type: versionType })
    return true
  } catch {
    return false
  }
}

/** Opens the URL of a quick link. */
async function openQuickLinkFallback(quickLink: QuickLink) {
  const url = quickLink.url?.trim()
  if (!url) {
    toast('暂无可跳转地址')
    return
  }
  await followLink(addTrafficSource(url, TRAFFIC_SOURCE, quickLink, config.vlmrAi))
}

// The platform's name for this function.
export { followLink as goLinkUrl }
