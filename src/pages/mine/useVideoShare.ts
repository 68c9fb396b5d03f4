import { reactive, ref, watch } from 'vue'
import { getVideoMarkQRCode } from '@/apis/activity'
import { required } from '@/apis/http'
import { useAction, useCover } from '@/habits'
import { onShow, push, topPage, usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { onLoginEnd, userId } from '@/store/session'

const PAGE = 'pages/profile/videoShare/VideoShare'
const INVITATION = 'videoShareQrcode'

/** The video channel's own codes. */
const INVITED = 0
const SHARES_ALREADY = [10070001, 10070005]
const REFUSALS: Record<number, string> = {
  10070000: '微信号非法',
  10070002: '分享员数量已达上限，请联系客服',
}

/** The way to the video channel: whoever doesn't share for it yet is asked for their WeChat id first. */
export function useVideoShare(isSharer: () => boolean | undefined) {
  const asking = ref(false)
  const wechatId = ref('')
  const cover = useCover()
  const page = usePage()
  const openAsSharer = () => push(PAGE, { sharePeople: 1 })

  function cancel() {
    asking.value = false
    wechatId.value = ''
  }
  onShow(() => storage.remove(INVITATION))
  // The tab outlives a login. What was typed waits for its author, and for nobody else.
  let author = userId()
  onLoginEnd(() => (asking.value = false))
  watch(userId, (now) => {
    if (now === undefined) return
    if (now !== author) cancel()
    author = now
  })

  async function apply(username: string) {
    const { code = NaN, qrcodeImgBase64 } = required(await getVideoMarkQRCode({ username }))
    // Whoever went elsewhere meanwhile isn't fetched back; the next tap leads there.
    if (topPage.value !== page) return
    if (code === INVITED) {
      if (qrcodeImgBase64) storage.set(INVITATION, qrcodeImgBase64)
      void push(PAGE)
    } else if (SHARES_ALREADY.includes(code)) {
      void openAsSharer()
    } else {
      return toast(REFUSALS[code] ?? '申请失败，请稍后再试')
    }
    wechatId.value = ''
  }

  const confirm = useAction(async () => {
    if (!wechatId.value) return toast('请输入您的微信号')
    asking.value = false
    await apply(wechatId.value).finally(cover('加载中...'))
  })

  function open() {
    if (isSharer()) void openAsSharer()
    else asking.value = true
  }
  return reactive({ asking, wechatId, open, cancel, confirm })
}
