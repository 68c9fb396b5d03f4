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

/**
 * Lets the user upload a picture of their WeChat QR code, which the platform's staff then review. The page's query
 * contains the status of the previous QR code, if there is one.
 */
export function useQrCodeUpload({ qrStatus, qrCodeUrl }: Query) {
  const initialStatus = Number(qrStatus) || QR_CODE_STATUS.NONE
  const canReplace = initialStatus === QR_CODE_STATUS.APPROVED || initialStatus === QR_CODE_STATUS.REJECTED

  const storedUrl = ref(qrCodeUrl)
  const selectedFile = shallowRef<LocalFile>()

  /** A QR code is in review. Until staff have reviewed it, the user can't change it. */
  const isLocked = ref(initialStatus === QR_CODE_STATUS.PENDING)
  /** The page says that a QR code is in review. After an upload, it first shows a message about the success. */
  const showsReview = ref(isLocked.value)

  /**
   * A tap on the picture opens the album. If there already is a QR code, the user has to tap the button first, so that
   * nobody replaces the QR code by accident.
   */
  const isPictureUnlocked = ref(initialStatus === QR_CODE_STATUS.NONE)
  const canSelect = computed(() => isPictureUnlocked.value && !isLocked.value)

  const isButtonActive = computed(() => !isLocked.value && (canReplace || selectedFile.value !== undefined))
  const buttonText = computed(() => {
    if (showsReview.value) return '审核中'
    if (selectedFile.value) return '确认上传'
    return INITIAL_BUTTON_TEXTS[initialStatus] ?? '确定上传'
  })

  async function selectPicture() {
    if (!canSelect.value) return
    const file = await pickPhoto('album', { compressed: false })
    if (file) selectedFile.value = file
  }

  const runLater = usePageTimeout()
  const submitQrCode = useQrCodeSubmission({
    onSuccess() {
      isLocked.value = true
      toast('上传成功！请耐心等待管理员审核', TOAST_MS)
      runLater(TOAST_MS, () => {
        showsReview.value = true
      })
    },
    onAnotherCodeInReview(url) {
      storedUrl.value = url
      selectedFile.value = undefined
      isLocked.value = true
      showsReview.value = true
    },
  })

  function checkAndSubmit() {
    const file = selectedFile.value
    if (!file) toast('请点击二维码重新上传')
    else if (file.size > MAX_FILE_BYTES) toast('图片大小不能超过2M,请重新上传！')
    else void submitQrCode(file)
  }

  /** To replace a QR code, the user taps the button twice: first to select a picture, and then to upload it. */
  function onButtonTap() {
    if (!isButtonActive.value) return
    if (isPictureUnlocked.value) {
      checkAndSubmit()
      return
    }
    isPictureUnlocked.value = true
    void selectPicture()
  }

  useLeaveGuard({ getLossWarning: () => selectedFile.value && !isLocked.value && '已选的图片不会保留' })

  return {
    shownUrl: computed(() => selectedFile.value?.path ?? getPictureUrl(storedUrl.value)),
    showsReview,
    /** The picture on screen is the QR code that staff have rejected. */
    wasRejected: computed(() => initialStatus === QR_CODE_STATUS.REJECTED && !selectedFile.value && !isLocked.value),
    buttonText,
    isButtonActive,
    canSelect,
    selectPicture,
    onButtonTap,
  }
}
