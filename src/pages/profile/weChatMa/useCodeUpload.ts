import { computed, ref, shallowRef } from 'vue'
import { buessinessShow } from '@/apis/account'
import { RequestError, required, RESPONSE_CODE, type Envelope } from '@/apis/http'
import { pickPhoto } from '@/components/form/media/picked'
import { config, picture } from '@/config'
import { CODE_REVIEW } from '@/features/account/codeReview'
import { debounce, useCover, useHandIn, useLeaving } from '@/habits'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import type { LocalFile } from '@/platform/files'
import { isAndroid } from '@/platform/system'
import { getSign } from '@/services/signing'
import { sendFile } from '@/services/uploads'
import { readJson } from '@/utils/json'

const LARGEST_BYTES = 2048 * 1024
const THANKS_MS = 2000
const IN_REVIEW = '审核中'
const BUTTONS: Record<number, string> = {
  [CODE_REVIEW.PENDING]: IN_REVIEW,
  [CODE_REVIEW.APPROVED]: '修改',
  [CODE_REVIEW.REJECTED]: '重新上传',
}

async function send(file: LocalFile, signal: AbortSignal) {
  const fields = { ...getSign({})!, sourceType: isAndroid() ? 'A' : 'I' }
  const answer = readJson<Partial<Envelope>>(
    await sendFile(`${config.API}/member/uploadQRCode`, fields, file, { part: 'multipartFile', signal }),
  )
  const { code, msg } = answer ?? {}
  if (code !== RESPONSE_CODE.SUCCESS)
    throw new RequestError(msg || '上传失败，请刷新重试！', { code, lost: code === undefined })
}

/** The picture that is under review, if one is. */
async function codeInReview() {
  const { qrStatus, qrCodeUrl } = required(await buessinessShow())
  return qrStatus === CODE_REVIEW.PENDING ? { url: qrCodeUrl } : undefined
}
const isInReview = async () => Boolean(await codeInReview())

/** Choosing a picture of one's WeChat code and handing it in for review. */
export function useCodeUpload({ qrStatus, qrCodeUrl }: Query) {
  const status = Number(qrStatus) || CODE_REVIEW.NONE
  const replaces = status === CODE_REVIEW.APPROVED || status === CODE_REVIEW.REJECTED
  const cover = useCover()

  const known = ref(qrCodeUrl)
  const chosen = shallowRef<LocalFile>()
  const sent = ref(false)
  const buttonText = ref(BUTTONS[status] ?? '确定上传')
  const showInReview = debounce(() => (buttonText.value = IN_REVIEW), THANKS_MS)
  /** A picture on record isn't replaced by a stray tap on it: the button has to ask for that first. */
  const opened = ref(status === CODE_REVIEW.NONE)
  const mayChoose = computed(() => opened.value && !sent.value)
  const active = computed(() => !sent.value && (replaces || Boolean(chosen.value)))

  async function choose() {
    if (!mayChoose.value) return
    const file = await pickPhoto('album', false)
    if (!file) return
    chosen.value = file
    buttonText.value = '确认上传'
  }

  const handIn = useHandIn({
    // An upload goes past the request layer, which is what notices that a login has ended.
    before: isInReview,
    send: (file: LocalFile, signal) => send(file, signal).finally(cover('上传中...')),
    arrived: async (_, wasInReview) => (wasInReview === false ? isInReview() : undefined),
    single: true,
    /** There is one already, perhaps from another phone: it's the one that counts, and the page shows it. */
    async refused() {
      const found = await codeInReview().catch(() => undefined)
      if (!found) return
      known.value = found.url ?? ''
      chosen.value = undefined
      sent.value = true
      buttonText.value = IN_REVIEW
    },
    done() {
      sent.value = true
      toast('上传成功！请耐心等待管理员审核', THANKS_MS)
      showInReview()
    },
    verb: '上传',
  })
  function upload() {
    const file = chosen.value
    if (!file) return toast('请点击二维码重新上传')
    return file.size > LARGEST_BYTES ? toast('图片大小不能超过2M,请重新上传！') : handIn(file)
  }
  useLeaving({ loses: () => chosen.value && !sent.value && '已选的图片不会保留' })

  function press() {
    if (!active.value) return
    if (opened.value) return upload()
    opened.value = true
    return choose()
  }

  return {
    shown: computed(() => chosen.value?.path ?? picture(known.value)),
    veiled: computed(() => buttonText.value === IN_REVIEW),
    rejected: computed(() => status === CODE_REVIEW.REJECTED && !chosen.value),
    buttonText,
    active,
    mayChoose,
    choose,
    press,
  }
}
