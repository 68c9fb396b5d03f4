import { config } from '@/config'
import { parseRoute, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { hasWechat, launchMiniProgram } from '@/platform/miniProgram'
import { dial } from '@/platform/phoneCall'
import { storage } from '@/platform/storage'
import { appendVlmrSourceAttribution, getMiniProgramType, type QuickLink } from '@/utils/attribution'
import { isWebAddress } from '@/utils/origins'
import { openRoute } from './content'
import { isConfiguredLiveWebviewUrl, openLiveWebview } from './live/address'

/** Opens what the server links to: pages of the app, web pages, live rooms, mini programs. */

const SOURCE = 'app'
const MINI_PROGRAM = 3

export async function goLinkUrl(link: string): Promise<void> {
  const address = link.trim().replace(/^(?=www\.)|^\/\/(?=[^/])/i, 'https://')
  if (/^tel:/i.test(address)) await dial(address.replace(/%20|[^\d+-]/g, '')).catch(() => toast('拨打失败'))
  else if (!isWebAddress(address)) await openRoute(parseRoute(address))
  else if (isConfiguredLiveWebviewUrl(address, config.liveDomain)) await openLiveWebview(address)
  else {
    storage.set('shopLinkUrl', address)
    await push('pages/grow/shopWebView/ShopWebView')
  }
}

/** An entry of a menu or pop-up. */
export const openQuickLink = (entry: QuickLink = {}): Promise<void> =>
  Number(entry.type) === MINI_PROGRAM ? openMiniProgramQuickLink(entry) : openQuickLinkFallback(entry.url, entry)

/** Opens a mini program, or the entry's own link where that can't be. */
async function openMiniProgramQuickLink(entry: QuickLink): Promise<void> {
  const { miniProgramAppId, miniProgramOriginalId: originalId, miniProgramPagePath, miniProgramEnvVersion, url } = entry
  if (miniProgramAppId && miniProgramPagePath && originalId) {
    if (await hasWechat()) {
      const path = appendVlmrSourceAttribution(miniProgramPagePath, SOURCE, entry, config.aiProduct)
      const opened = await launchMiniProgram({
        originalId,
        path,
        type: getMiniProgramType(miniProgramEnvVersion),
      }).then(
        () => true,
        () => false,
      )
      if (opened) return
    } else toast('请先安装微信')
  }
  await openQuickLinkFallback(url, entry)
}

async function openQuickLinkFallback(link: string | undefined, entry?: QuickLink): Promise<void> {
  if (link?.trim()) await goLinkUrl(appendVlmrSourceAttribution(link, SOURCE, entry ?? link, config.aiProduct))
  else toast('暂无可跳转地址')
}
