import { toText, type WebMessage } from '@/components/web/messages'
import { useAction } from '@/composables'
import { onTitleButton, parseRoute, push, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { readVelmoraToken } from '../token'
import { payRoomOrder } from './payment'
import { shareLiveRoom } from './sharing'

/** The page that leads from a live room to the shop. */
const TRADE_BRIDGE = 'pages/live/trade/TradeBridge'
const NOT_ALLOWED = '当前页面无权调用直播桥'

/** Calls a function in the script of the room's web page. Returns false if the web page isn't loaded. */
type CallRoom = (name: string, ...args: unknown[]) => boolean

/**
 * Handles the messages that a live room sends to the app. docs/web-pages.md describes them. Returns the listeners for
 * the events of the `WebFrame` that shows the room.
 */
export function useLiveBridge(callRoom: CallRoom) {
  const page = usePage()
  const isPageOnTop = () => topPage.value === page
  /**
   * Whether the frame still shows the live room. It may have navigated to another site. The app can't read the address
   * of a frame, so each message updates this: it is true if the room has sent the message, and false for another site.
   */
  let isRoomShown = true

  function reply(callback: string, { requestId }: WebMessage, response: object) {
    const id = toText(requestId)
    if (id) callRoom(callback, id, response)
  }

  function sendToken(message: WebMessage) {
    const token = readVelmoraToken()
    reply('__velmoraLiveTokenCallback', message, { ok: token !== '', token })
  }

  // While a payment is running, `useAction` ignores further requests. The room gets no reply to them.
  const pay = useAction(async (message: WebMessage) => {
    reply('__velmoraLivePaymentCallback', message, await payRoomOrder(message.payload, isPageOnTop))
  })

  async function share(message: WebMessage) {
    reply('__velmoraLiveShareCallback', message, await shareLiveRoom(message.payload))
  }

  /** Opens the page that leads to the shop. The room can't open any other page of the app. */
  function openTradeBridge({ url }: WebMessage) {
    const { path, query } = parseRoute(toText(url))
    if (path === TRADE_BRIDGE && isPageOnTop()) void push(path, query)
  }

  /** The handlers by the `type` of the message. */
  const messageHandlers = new Map<unknown, (message: WebMessage) => void>([
    ['requestVelmoraToken', sendToken],
    ['requestLivePayment', pay],
    ['requestLiveShare', share],
    ['openAppRoute', openTradeBridge],
  ])

  // The title bar has a share button. The room decides what is shared.
  onTitleButton(() => {
    if (!isRoomShown) {
      toast(NOT_ALLOWED)
      return
    }
    const isRoomLoaded = callRoom('__velmoraLiveNavigationShare')
    if (!isRoomLoaded) toast('直播页面尚未加载完成，请稍后重试')
  })

  // The keys are events of `WebFrame`. It emits "message" and "title" only for the room's own site, and
  // "foreignMessage" for all other sites.
  return {
    message(message: WebMessage) {
      isRoomShown = true
      messageHandlers.get(message.type)?.(message)
    },
    title() {
      isRoomShown = true
    },
    foreignMessage(message: WebMessage) {
      isRoomShown = false
      if (messageHandlers.has(message.type)) toast(NOT_ALLOWED)
    },
  }
}
