import { config } from '@/config'
import { parseRoute, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { isWechatInstalled, launchMiniProgram } from '@/platform/miniProgram'
import { openDialer } from '@/platform/phoneCall'
import { defineStoredValue } from '@/platform/storedValue'
import { getMiniProgramType } from '@/utils/miniProgram'
import { isHttpUrl } from '@/utils/origins'
import { appendVlmrSourceAttribution, type QuickLink } from '@/utils/vlmrAi'
import { openRoute } from './content'
import { isConfiguredLiveWebviewUrl, openLiveWebview } from './live/address'

/** The address that the page for web addresses opens. */
export const webPageUrl = defineStoredValue<string>('shopLinkUrl')

/** Tells mini programs and web pages that their visitor comes from the app. */
const SOURCE = 'app'
/** The `type` of a quick link that leads to a mini program in WeChat. */
const MINI_PROGRAM = 3

/** Matches the start of "www.…" and the slashes of "//host…", in whose place "https://" belongs. */
const MISSING_SCHEME = /^(?=www\.)|^\/\/(?=[^/])/i

/** Opens a link that the server sent: a phone number, a page of the app, a live room or a web page. */
export async function goLinkUrl(link: string): Promise<void> {
  const address = link.trim().replace(MISSING_SCHEME, 'https://')
  if (/^tel:/i.test(address)) {
    const phoneNumber = address.replace(/%20|[^\d+-]/g, '')
    await openDialer(phoneNumber).catch(() => toast('拨打失败'))
  } else if (!isHttpUrl(address)) {
    await openRoute(parseRoute(address))
  } else if (isConfiguredLiveWebviewUrl(address, config.liveDomain)) {
    await openLiveWebview(address)
  } else {
    webPageUrl.set(address)
    await push('pages/grow/shopWebView/ShopWebView')
  }
}

/** Opens what an entry of a menu or a pop-up leads to: a mini program or a link. */
export const openQuickLink = (entry: QuickLink = {}): Promise<void> =>
  Number(entry.type) === MINI_PROGRAM ? openMiniProgramQuickLink(entry) : openQuickLinkFallback(entry.url, entry)

async function openMiniProgramQuickLink(entry: QuickLink): Promise<void> {
  const hasOpened = await launchMiniProgramOf(entry)
  if (!hasOpened) await openQuickLinkFallback(entry.url, entry)
}

/** Returns whether WeChat has opened the mini program. */
async function launchMiniProgramOf(entry: QuickLink): Promise<boolean> {
  const { miniProgramAppId, miniProgramOriginalId: originalId, miniProgramPagePath, miniProgramEnvVersion } = entry
  if (!miniProgramAppId || !miniProgramPagePath || !originalId) return false
  if (!(await isWechatInstalled())) {
    toast('请先安装微信')
    return false
  }
  const path = appendVlmrSourceAttribution(miniProgramPagePath, SOURCE, entry, config.vlmrAi)
  const type = getMiniProgramType(miniProgramEnvVersion)
  return launchMiniProgram({ originalId, path, type }).then(
    () => true,
    () => false,
  )
}

async function openQuickLinkFallback(link: string | undefined, entry?: QuickLink): Promise<void> {
  if (link?.trim()) await goLinkUrl(appendVlmrSourceAttribution(link, SOURCE, entry ?? link, config.vlmrAi))
  else toast('暂无可跳转地址')
}
