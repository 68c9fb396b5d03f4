import { computed, ref, shallowRef } from 'vue'
import { QR_CODE_STATUS } from '@/apis/records/account'
import { pickPhoto } from '@/components/form/media/pickPhoto'
import { useLeaveGuard, usePageTimeout } from '@/composables'
import { getPictureUrl } from '@/config'
import type { Query } from '@/navigation'
import { toast } from '@/platform/feedback'
import type { LocalFile } from '@/platform/files'
import { useQrCodeSubmission } from './useQrCodeSubmission'

const MAX_FILE_BYTES = 2048 * 1024
const TOAST_MS = 2000

/** What the button says until the user selects a picture. */
const INITIAL_BUTTON_TEXTS: Partial<Record<number, string>> = {
  [QR_CODE_STATUS.APPROVED]: '修改',
  [QR_CODE_STATUS.REJECTED]: '重新上传',
}

type Step =
  /** The page shows the previous QR code. The user has to tap the button before they can select another picture. */
  | 'showing'
  /** The user can select a picture by tapping the picture area, and then upload it with the button. */
  | 'selecting'
  /** The upload has succeeded, and the user reads the message about that. */
  | 'uploaded'
  /** Until the platform's staff have reviewed the QR code, the user can't change it. */
  | 'inReview'

function getInitialStep(status: number): Step {
  if (status === QR_CODE_STATUS.NONE) return 'selecting'
  return status === QR_CODE_STATUS.PENDING ? 'inReview' : 'showing'
}

/**
 * Lets the user upload a picture of their WeChat QR code, which the platform's staff then review. The page's query
 * contains the status of the previous QR code, if there is one.
 */
export function useQrCodeUpload({ qrStatus, qrCodeUrl }: Query) {
  const initialStatus = Number(qrStatus) || QR_CODE_STATUS.NONE
  const canReplace = initialStatus === QR_CODE_STATUS.APPROVED || initialStatus === QR_CODE_STATUS.REJECTED

  const step = ref<Step>(getInitialStep(initialStatus))
  const storedUrl = ref(qrCodeUrl)
  const selectedFile = shallowRef<LocalFile>()

  const shownUrl = computed(() => selectedFile.value?.path ?? getPictureUrl(storedUrl.value))
  const showsRejectedCode = computed(
    () => initialStatus === QR_CODE_STATUS.REJECTED && !selectedFile.value && step.value !== 'inReview',
  )
  const isButtonActive = computed(() => {
    if (step.value === 'uploaded' || step.value === 'inReview') return false
    // Without a previous QR code, the button works only once a picture is selected.
    return canReplace || selectedFile.value !== undefined
  })
  const buttonText = computed(() => {
    if (step.value === 'inReview') return '审核中'
    if (selectedFile.value) return '确认上传'
    return INITIAL_BUTTON_TEXTS[initialStatus] ?? '确定上传'
  })

  async function selectPicture() {
    const file = await pickPhoto('album', { compressed: false })
    if (file) selectedFile.value = file
  }

  const runLater = usePageTimeout()
  const submitQrCode = useQrCodeSubmission({
    onSuccess() {
      step.value = 'uploaded'
      toast('上传成功！请耐心等待管理员审核', TOAST_MS)
      runLater(TOAST_MS, () => {
        step.value = 'inReview'
      })
    },
    onAnotherCodeInReview(url) {
      storedUrl.value = url
      selectedFile.value = undefined
      step.value = 'inReview'
    },
  })

  function checkAndSubmit() {
    const file = selectedFile.value
    // The user has closed the album without selecting a picture. From then on, a tap on the picture area opens it.
    if (!file) toast('请点击二维码重新上传')
    else if (file.size > MAX_FILE_BYTES) toast('图片大小不能超过2M,请重新上传！')
    else void submitQrCode(file)
  }

  /**
   * Opens the album or uploads the picture. To replace a QR code, the user taps the button twice: first to select a
   * picture, and then to upload it.
   */
  function onButtonTap() {
    if (!isButtonActive.value) return
    if (step.value === 'selecting') {
      checkAndSubmit()
      return
    }
    step.value = 'selecting'
    void selectPicture()
  }

  useLeaveGuard({
    getLossWarning() {
      const wouldLosePicture = selectedFile.value !== undefined && step.value === 'selecting'
      return wouldLosePicture ? '已选的图片不会保留' : undefined
    },
  })

  return { step, shownUrl, showsRejectedCode, buttonText, isButtonActive, selectPicture, onButtonTap }
}
