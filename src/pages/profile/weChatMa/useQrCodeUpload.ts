import { computed, ref, shallowRef } from 'vue'
import { buessinessShow } from '@/apis/account'
import { createRejection, RequestError, requireData, RESPONSE_CODE, type Envelope } from '@/apis/http'
import { pickPhoto } from '@/components/form/media/picked'
import { config, picture } from '@/config'
import { CODE_REVIEW } from '@/features/account/codeReview'
import { debounce, useLoadingOverlay, useSubmission, useLeaveGuard } from '@/composables'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import type { LocalFile } from '@/platform/files'
import { isAndroid } from '@/platform/system'
import { getSign } from '@/services/signing'
import { uploadFile } from '@/services/uploads'
import { parseJson } from '@/utils/json'

const MAX_FILE_BYTES = 2048 * 1024
const TOAST_MS = 2000
const IN_REVIEW = '审核中'
const BUTTON_TEXTS: Record<number, string> = {
  [CODE_REVIEW.PENDING]: IN_REVIEW,
  [CODE_REVIEW.APPROVED]: '修改',
  [CODE_REVIEW.REJECTED]: '重新上传',
}

/** Lets the user upload a picture of their WeChat QR code, which the platform's staff then review. */
export function useQrCodeUpload({ qrStatus, qrCodeUrl }: Query) {
  const showOverlay = useLoadingOverlay()
  const status = Number(qrStatus) || CODE_REVIEW.NONE
  const canReplace = status === CODE_REVIEW.APPROVED || status === CODE_REVIEW.REJECTED

  const storedUrl = ref(qrCodeUrl)
  const selectedFile = shallowRef<LocalFile>()
  const isSubmitted = ref(false)
  const buttonText = ref(BUTTON_TEXTS[status] ?? '确定上传')
  const showInReviewLater = debounce(() => {
    buttonText.value = IN_REVIEW
  }, TOAST_MS)

  /**
   * The user can select a picture by tapping the picture area. If there already is a QR code, they have to tap the button
   * first, so that no accidental tap replaces it.
   */
  const isReplacing = ref(status === CODE_REVIEW.NONE)
  const canSelect = computed(() => isReplacing.value && !isSubmitted.value)
  const isButtonActive = computed(() => !isSubmitted.value && (canReplace || Boolean(selectedFile.value)))

  async function selectPicture() {
    if (!canSelect.value) return
    const file = await pickPhoto('album', false)
    if (!file) return
    selectedFile.value = file
    buttonText.value = '确认上传'
  }

  const submitQrCode = useSubmission({
    async send(file: LocalFile, signal) {
      const hideOverlay = showOverlay('上传中...')
      try {
        await uploadQrCode(file, signal)
      } finally {
        hideOverlay()
      }
    },
    receiptCheck: {
      // Unlike an upload, this request notices if the login has ended.
      takeSnapshot: isInReview,
      async wasReceived(_, wasInReview) {
        return wasInReview === false ? isInReview() : 'unknown'
      },
    },
    isUnique: true,
    async onRejected() {
      // The server rejects the picture if there already is one in review, perhaps from another phone. The page then shows that.
      const pictureInReview = await loadPictureInReview().catch(() => undefined)
      if (!pictureInReview) return
      storedUrl.value = pictureInReview.url ?? ''
      selectedFile.value = undefined
      isSubmitted.value = true
      buttonText.value = IN_REVIEW
    },
    onSuccess() {
      isSubmitted.value = true
      toast('上传成功！请耐心等待管理员审核', TOAST_MS)
      showInReviewLater()
    },
    verb: '上传',
  })

  function submit() {
    const file = selectedFile.value
    if (!file) toast('请点击二维码重新上传')
    else if (file.size > MAX_FILE_BYTES) toast('图片大小不能超过2M,请重新上传！')
    else void submitQrCode(file)
  }

  function pressButton() {
    if (!isButtonActive.value) return
    if (isReplacing.value) {
      submit()
      return
    }
    isReplacing.value = true
    void selectPicture()
  }

  useLeaveGuard({ getLossWarning: () => selectedFile.value && !isSubmitted.value && '已选的图片不会保留' })

  return {
    shownUrl: computed(() => selectedFile.value?.path ?? picture(storedUrl.value)),
    isInReview: computed(() => buttonText.value === IN_REVIEW),
    wasRejected: computed(() => status === CODE_REVIEW.REJECTED && !selectedFile.value),
    buttonText,
    isButtonActive,
    canSelect,
    selectPicture,
    pressButton,
  }
}

async function uploadQrCode(file: LocalFile, signal: AbortSignal) {
  const fields = { ...getSign({})!, sourceType: isAndroid() ? 'A' : 'I' }
  const options = { fileField: 'multipartFile', signal }
  const responseText = await uploadFile(`${config.API}/member/uploadQRCode`, fields, file, options)
  const { code, msg } = parseJson<Partial<Envelope>>(responseText) ?? {}
  if (code === RESPONSE_CODE.SUCCESS) return
  const message = msg || '上传失败，请刷新重试！'
  throw code === undefined ? new RequestError(message, 'responseLost') : createRejection({ code, msg: message })
}

/** Resolves with `undefined` if no picture is in review. */
async function loadPictureInReview() {
  const { qrStatus, qrCodeUrl } = requireData(await buessinessShow())
  return qrStatus === CODE_REVIEW.PENDING ? { url: qrCodeUrl } : undefined
}

const isInReview = async () => Boolean(await loadPictureInReview())
