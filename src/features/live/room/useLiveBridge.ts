import { textOf, type WebMessage } from '@/components/web/messages'
import { useAction } from '@/habits'
import { onTitleButton, parseRoute, push, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { readVelmoraToken } from '../token'
import { payForRoom, shareLiveRoom } from './requests'

const TRADE_BRIDGE = 'pages/live/trade/TradeBridge'
const NOT_ALLOWED = '当前页面无权调用直播桥'

/** Calls a function of the room's page; false while there is no page. */
type CallRoom = (name: string, ...args: unknown[]) => boolean

/** Answers a live room, in the messages of docs/web-pages.md. */
export function useLiveBridge(call: CallRoom) {
  const page = usePage()
  const isOnTop = () => topPage.value === page
  /** A frame hides its address; the last page that spoke stands for it. */
  let trusted = true

  function reply(callback: string, { requestId }: WebMessage, answer: object) {
    const id = textOf(requestId)
    if (id) call(callback, id, answer)
  }

  const requests: Record<string, (message: WebMessage) => unknown> = {
    requestVelmoraToken(message) {
      const token = readVelmoraToken()
      reply('__velmoraLiveTokenCallback', message, { ok: token !== '', token })
    },
    // A second payment during the first is dropped, without a reply.
    requestLivePayment: useAction(async (message: WebMessage) => {
      reply('__velmoraLivePaymentCallback', message, await payForRoom(message.payload, isOnTop))
    }),
    async requestLiveShare(message) {
      reply('__velmoraLiveShareCallback', message, await shareLiveRoom(message.payload))
    },
    openAppRoute({ url }) {
      const { path, query } = parseRoute(textOf(url))
      if (path === TRADE_BRIDGE && isOnTop()) void push(path, query)
    },
  }
  const handlerOf = ({ type }: WebMessage) => Object.entries(requests).find(([name]) => name === type)?.[1]

  onTitleButton(() => {
    if (!trusted) toast(NOT_ALLOWED)
    else if (!call('__velmoraLiveNavigationShare')) toast('直播页面尚未加载完成，请稍后重试')
  })

  /** For the frame's events. */
  return {
    message(message: WebMessage) {
      trusted = true
      handlerOf(message)?.(message)
    },
    title() {
      trusted = true
    },
    stranger(message: WebMessage) {
      trusted = false
      if (handlerOf(message)) toast(NOT_ALLOWED)
    },
  }
}
