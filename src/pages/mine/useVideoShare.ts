import { reactive, ref } from 'vue'
import { requireData } from '@/apis/http'
import { getVideoMarkQRCode } from '@/apis/videos'
import { onLogin, useAction, useHasUserLeft, useLoadingOverlay } from '@/composables'
import { onShow, push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { videoSharerQrCode } from '@/services/handovers/account'
import { onSessionEnd } from '@/store/session'

const VIDEO_SHARE_PAGE = 'pages/profile/videoShare/VideoShare'

// The results of an application to become a sharer. The server passes on the codes of WeChat's video channel.
const INVITED_CODE = 0
const ALREADY_SHARER_CODES = [10070001, 10070005]
const REJECTION_MESSAGES: Partial<Record<number, string>> = {
  10070000: '微信号非法',
  10070002: '分享员数量已达上限，请联系客服',
}

/**
 * Opens the page on which the user shares the platform's video channel in WeChat. Users who aren't sharers yet enter
 * their WeChat id first, and are then invited by WeChat.
 */
export function useVideoShare(isSharer: () => boolean) {
  const isDialogOpen = ref(false)
  const wechatId = ref('')
  const showOverlay = useLoadingOverlay()
  const hasUserLeft = useHasUserLeft()

  function startSharing() {
    if (isSharer()) void openSharerPage()
    else isDialogOpen.value = true
  }
  /** `sharePeople` tells the page that the user is already a sharer, and needs no invitation. */
  const openSharerPage = () => push(VIDEO_SHARE_PAGE, { sharePeople: 1 })

  function cancelApplication() {
    isDialogOpen.value = false
    wechatId.value = ''
  }

  const submitApplication = useAction(async () => {
    if (!wechatId.value) {
      toast('请输入您的微信号')
      return
    }
    isDialogOpen.value = false
    const hideOverlay = showOverlay('加载中...')
    try {
      await applyAsSharer()
    } finally {
      hideOverlay()
    }
  })

  async function applyAsSharer() {
    const response = requireData(await getVideoMarkQRCode({ username: wechatId.value }))
    const code = Number(response.code)
    // If the user has opened another page meanwhile, nothing happens. They can apply again later.
    if (hasUserLeft()) return

    if (code === INVITED_CODE) {
      wechatId.value = ''
      // The user accepts the invitation by scanning this code, which the page shows.
      if (response.qrcodeImgBase64) videoSharerQrCode.set(response.qrcodeImgBase64)
      void push(VIDEO_SHARE_PAGE)
    } else if (ALREADY_SHARER_CODES.includes(code)) {
      wechatId.value = ''
      void openSharerPage()
    } else {
      toast(REJECTION_MESSAGES[code] ?? '申请失败，请稍后再试')
    }
  }

  // The QR code belongs to one application. The user has left its page when this tab appears again.
  onShow(() => videoSharerQrCode.remove())

  // This tab stays open after a logout, so the dialog has to close. The WeChat id stays for the case that the same user
  // logs in again.
  onSessionEnd(() => {
    isDialogOpen.value = false
  })
  onLogin((isOtherUser) => {
    if (isOtherUser) cancelApplication()
  })

  return reactive({ isDialogOpen, wechatId, startSharing, cancelApplication, submitApplication })
}
