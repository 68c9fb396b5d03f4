import { computed, ref, shallowRef } from 'vue'
import { QR_CODE_STATUS } from '@/apis/records/account'
import { pickPhoto } from '@/components/form/media/pickPhoto'
import { debounce, useLeaveGuard, useLoadingOverlay, useSubmission } from '@/composables'
import { getPictureUrl } from '@/config'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import type { LocalFile } from '@/platform/files'
import { hasQrCodeInReview, loadQrCodeInReview, uploadQrCode } from './qrCodeRequests'

const MAX_FILE_BYTES = 2048 * 1024
const TOAST_MS = 2000
/** What the button says if there already is a QR code. */
const INITIAL_BUTTON_TEXTS: Partial<Record<number, string>> = {
  [QR_CODE_STATUS.APPROVED]: '修改',
  [QR_CODE_STATUS.REJECTED]: '重新上传',
}

/**
 * Lets the user upload a picture of their WeChat QR code, which the platform's staff then review. The page's query
 * contains the status of the previous QR code, if there is one.
 */
export function useQrCodeUpload({ qrStatus, qrCodeUrl }: Query) {
  const initialStatus = Number(qrStatus) || QR_CODE_STATUS.NONE
  const canReplace = initialStatus === QR_CODE_STATUS.APPROVED || initialStatus === QR_CODE_STATUS.REJECTED

  const storedUrl = ref(qrCodeUrl)
  const selectedFile = shallowRef<LocalFile>()
  /** The server has the new QR code. The user can't change it until it has been reviewed. */
  const isSubmitted = ref(false)
  const isInReview = ref(initialStatus === QR_CODE_STATUS.PENDING)
  const showInReviewLater = debounce(() => {
    isInReview.value = true
  }, TOAST_MS)

  /**
   * The user selects a picture by tapping the picture area. If there already is a QR code, they have to tap the button
   * first, so that nobody replaces the QR code by accident.
   */
  const isReplacing = ref(initialStatus === QR_CODE_STATUS.NONE)
  const canSelect = computed(() => isReplacing.value && !isSubmitted.value)

  const isButtonActive = computed(() => !isSubmitted.value && (canReplace || selectedFile.value !== undefined))
  const buttonText = computed(() => {
    if (isInReview.value) return '审核中'
    return selectedFile.value ? '确认上传' : (INITIAL_BUTTON_TEXTS[initialStatus] ?? '确定上传')
  })

  async function selectPicture() {
    if (!canSelect.value) return
    const file = await pickPhoto('album', { compressed: false })
    if (file) selectedFile.value = file
  }

  const submitQrCode = useQrCodeSubmission({
    onSuccess() {
      isSubmitted.value = true
      toast('上传成功！请耐心等待管理员审核', TOAST_MS)
      showInReviewLater()
    },
    onOtherInReview(url) {
      storedUrl.value = url
      selectedFile.value = undefined
      isSubmitted.value = true
      isInReview.value = true
    },
  })

  function checkAndSubmit() {
    const file = selectedFile.value
    if (!file) toast('请点击二维码重新上传')
    else if (file.size > MAX_FILE_BYTES) toast('图片大小不能超过2M,请重新上传！')
    else void submitQrCode(file)
  }

  function pressButton() {
    if (!isButtonActive.value) return
    if (isReplacing.value) {
      checkAndSubmit()
      return
    }
    isReplacing.value = true
    void selectPicture()
  }

  useLeaveGuard({ getLossWarning: () => selectedFile.value && !isSubmitted.value && '已选的图片不会保留' })

  return {
    shownUrl: computed(() => selectedFile.value?.path ?? getPictureUrl(storedUrl.value)),
    isInReview,
    wasRejected: computed(() => initialStatus === QR_CODE_STATUS.REJECTED && !selectedFile.value),
    buttonText,
    isButtonActive,
    canSelect,
    selectPicture,
    pressButton,
  }
}

interface QrCodeSubmissionOptions {
  onSuccess(): void
  /**
   * The server has rejected the picture because another QR code is already in review, perhaps one from another phone.
   */
  onOtherInReview(url: string): void
}

function useQrCodeSubmission({ onSuccess, onOtherInReview }: QrCodeSubmissionOptions) {
  const showOverlay = useLoadingOverlay()
  return useSubmission({
    async send(file: LocalFile, signal) {
      const hideOverlay = showOverlay('上传中...')
      try {
        await uploadQrCode(file, signal)
      } finally {
        hideOverlay()
      }
    },
    lostResponseCheck: {
      // This request also finds out whether the user is still logged in. An upload wouldn't.
      takeSnapshot: hasQrCodeInReview,
      async wasReceived(_, wasInReviewBefore) {
        return wasInReviewBefore === false ? hasQrCodeInReview() : 'unknown'
      },
    },
    isIdempotent: true,
    async onRejected() {
      const qrCode = await loadQrCodeInReview().catch(() => undefined)
      if (qrCode) onOtherInReview(qrCode.url)
    },
    onSuccess,
    verb: '上传',
  })
}
