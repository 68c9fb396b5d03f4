import { config } from '@/config'
import { parseRoute, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isWechatInstalled, launchMiniProgram } from '@/platform/miniProgram'
import { openDialer } from '@/platform/phoneCall'
import { defineStoredValue } from '@/platform/storedValue'
import { getMiniProgramType } from '@/utils/miniProgram'
import { isHttpUrl } from '@/utils/origins'
import { appendVlmrSourceAttribution, type QuickLink } from '@/utils/vlmrAi'
import { openLinkedPage } from './shortVideos'
import { isConfiguredLiveWebviewUrl } from './live/sites'
import { openLiveWebview } from './live/webview'

/** The address that the web view page shows. */
export const webPageUrl = defineStoredValue<string>('shopLinkUrl')

/** Tells mini programs and web pages that their visitor comes from the app. */
const SOURCE = 'app'
/** The `type` of a quick link that leads to a mini program in WeChat. */
const MINI_PROGRAM_TYPE = 3

/** Opens a link that the server sent: a phone number, a page of the app, a live room or a web page. */
export async function goLinkUrl(link: string): Promise<void> {
  const address = addMissingScheme(link.trim())
  if (/^tel:/i.test(address)) {
    await dialLink(address)
  } else if (!isHttpUrl(address)) {
    await openLinkedPage(parseRoute(address))
  } else if (isConfiguredLiveWebviewUrl(address, config.liveDomain)) {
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

/** Opens what an entry of a menu or a pop-up leads to: a mini program or a link. */
export async function openQuickLink(entry: QuickLink = {}): Promise<void> {
  const leadsToMiniProgram = Number(entry.type) === MINI_PROGRAM_TYPE
  const hasOpened = leadsToMiniProgram && (await openMiniProgramQuickLink(entry))
  if (!hasOpened) await openQuickLinkFallback(entry)
}

/** Returns whether WeChat has opened the mini program. */
async function openMiniProgramQuickLink(entry: QuickLink): Promise<boolean> {
  const { miniProgramAppId, miniProgramOriginalId: originalId, miniProgramPagePath, miniProgramEnvVersion } = entry
  if (!miniProgramAppId || !miniProgramPagePath || !originalId) return false
  if (!(await isWechatInstalled())) {
    toast('请先安装微信')
    return false
  }
  const path = appendVlmrSourceAttribution(miniProgramPagePath, SOURCE, entry, config.vlmrAi)
  const type = getMiniProgramType(miniProgramEnvVersion)
  try {
    await launchMiniProgram({ originalId, path, type })
    return true
  } catch {
    return false
  }
}

/** Opens the link of an entry that leads to no mini program, or to one that can't be opened. */
async function openQuickLinkFallback(entry: QuickLink) {
  if (entry.url?.trim()) await goLinkUrl(appendVlmrSourceAttribution(entry.url, SOURCE, entry, config.vlmrAi))
  else toast('暂无可跳转地址')
}
