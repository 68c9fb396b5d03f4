import { reactive, ref, watch } from 'vue'
import { getVideoMarkQRCode } from '@/apis/account'
import { requireData } from '@/apis/http'
import { useAction, useLoadingOverlay } from '@/composables'
import { onShow, push, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { videoSharerQrCode } from '@/services/handovers/account'
import { onLoginEnd, getUserId } from '@/store/session'

const VIDEO_SHARE_PAGE = 'pages/profile/videoShare/VideoShare'

/** The codes of WeChat's video channel, which the server passes on. */
const INVITED = 0
const ALREADY_SHARER_CODES = [10070001, 10070005]
const REJECTION_MESSAGES: Partial<Record<number, string>> = {
  10070000: '微信号非法',
  10070002: '分享员数量已达上限，请联系客服',
}

/**
 * Opens the page on which the user shares the platform's video channel in WeChat. Users who aren't sharers yet enter
 * their WeChat id first, and are then invited by WeChat.
 */
export function useVideoShare(isSharer: () => boolean | undefined) {
  const isDialogOpen = ref(false)
  const wechatId = ref('')
  const showOverlay = useLoadingOverlay()
  const page = usePage()

  function open() {
    if (isSharer()) void openSharerPage()
    else isDialogOpen.value = true
  }
  const openSharerPage = () => push(VIDEO_SHARE_PAGE, { sharePeople: 1 })

  function cancel() {
    isDialogOpen.value = false
    wechatId.value = ''
  }

  const confirm = useAction(async () => {
    if (!wechatId.value) {
      toast('请输入您的微信号')
      return
    }
    isDialogOpen.value = false
    const hideOverlay = showOverlay('加载中...')
    try {
      await applyAsSharer(wechatId.value)
    } finally {
      hideOverlay()
    }
  })

  async function applyAsSharer(username: string) {
    const response = requireData(await getVideoMarkQRCode({ username }))
    const code = Number(response.code)
    // If the user has opened another page meanwhile, nothing happens. They can apply again later.
    if (topPage.value !== page) return
    if (code === INVITED) {
      if (response.qrcodeImgBase64) videoSharerQrCode.set(response.qrcodeImgBase64)
      void push(VIDEO_SHARE_PAGE)
    } else if (ALREADY_SHARER_CODES.includes(code)) {
      void openSharerPage()
    } else {
      toast(REJECTION_MESSAGES[code] ?? '申请失败，请稍后再试')
      return
    }
    wechatId.value = ''
  }

  onShow(() => videoSharerQrCode.remove())

  // The tab stays open when the login ends. The text that the user has entered is still there after they have logged in
  // again, but another user doesn't see it.
  onLoginEnd(() => {
    isDialogOpen.value = false
  })
  let lastUserId = getUserId()
  watch(getUserId, (newUserId) => {
    if (newUserId === undefined) return
    if (newUserId !== lastUserId) cancel()
    lastUserId = newUserId
  })

  return reactive({ isDialogOpen, wechatId, open, cancel, confirm })
}
