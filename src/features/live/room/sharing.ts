/** A live room is a web page of another site. Its viewers can share a link to it in WeChat. */

import { toRecord } from '@/components/web/messages'
import { canShareToWechat, shareTo, type LinkCard } from '@/platform/share'
import { LiveRequestError, toErrorReply, toTrimmedText, type Reply } from './reply'

/** The names of URL parameters that contain login data, in lower case and without "-" and "_". */
const CREDENTIAL_PARAMS = [
  'accesstoken',
  'authorization',
  'velmoraauthcode',
  'velmoratoken',
  'entryticket',
  'refreshtoken',
  'token',
]

/** Opens WeChat, where the user can send the link from the room to a chat. */
export async function shareLiveRoom(payload: unknown): Promise<Reply> {
  try {
    const card = buildLiveWechatFriendShareOptions(payload)
    const isWechatInstalled = await canShareToWechat().catch(() => {
      throw new LiveRequestError('微信分享服务不可用')
    })
    if (!isWechatInstalled) throw new LiveRequestError('请先安装微信')
    await shareTo('chat', card)
    return { ok: true }
  } catch (error) {
    return toErrorReply(error, '微信分享未完成')
  }
}

/** Reads the link from what the room has sent. Throws if the title is missing or an address isn't safe to share. */
function buildLiveWechatFriendShareOptions(payload: unknown): LinkCard {
  const request = toRecord(payload) ?? {}
  const title = toTrimmedText(request.title)
  const desc = toTrimmedText(request.desc)
  const link = toTrimmedText(request.link)
  const imgUrl = toTrimmedText(request.imgUrl)
  if (!title || !isSafeToShare(link)) throw new LiveRequestError('直播分享链接无效')
  if (imgUrl && !isSafeToShare(imgUrl)) throw new LiveRequestError('直播分享封面无效')
  // Without a description, the card in WeChat shows the title twice.
  return { title, summary: desc || title, href: link, imageUrl: imgUrl }
}

/** Whether an address uses HTTPS and contains no login data. Everybody who receives the link could use such data. */
function isSafeToShare(address: string): boolean {
  try {
    const { protocol, username, password, searchParams, hash } = new URL(address)
    // What follows the "#" can contain parameters as well: "#/room?token=1" or "#access_token=1".
    const hashParams = new URLSearchParams(hash.replace(/[#?]/g, '&'))
    const hasCredentialParam = [...searchParams.keys(), ...hashParams.keys()].some(isCredentialParam)
    return protocol === 'https:' && !username && !password && !hasCredentialParam
  } catch {
    return false
  }
}

const isCredentialParam = (name: string) => CREDENTIAL_PARAMS.includes(name.replace(/[-_]/g, '').toLowerCase())
