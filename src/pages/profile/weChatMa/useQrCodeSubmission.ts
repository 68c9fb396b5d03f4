import { useLoadingOverlay, useSubmission } from '@/composables'
import type { LocalFile } from '@/platform/files'
import { hasQrCodeInReview, loadQrCodeInReview, uploadQrCode } from './qrCodeRequests'

interface QrCodeSubmissionOptions {
  onSuccess(): void
  /**
   * Called if the server has rejected the picture because another QR code is already in review, perhaps one from
   * another phone.
   */
  onAnotherCodeInReview(url: string): void
}

/** Returns a submission that uploads the picture of a QR code. */
export function useQrCodeSubmission({ onSuccess, onAnotherCodeInReview }: QrCodeSubmissionOptions) {
  const showLoadingOverlay = useLoadingOverlay()
  return useSubmission({
    verb: '上传',
    isSafeToResend: true, // The server rejects a second upload while the first one is in review.
    async send(file: LocalFile, signal) {
      const hideLoadingOverlay = showLoadingOverlay('上传中...')
      try {
        await uploadQrCode(file, signal)
      } finally {
        hideLoadingOverlay()
      }
    },
    lostResponseCheck: {
      // `wasReceived` compares this with the state after the upload. The request also notices an expired login, which
      // the upload itself wouldn't report.
      takeSnapshot: hasQrCodeInReview,
      async wasReceived(_, wasInReviewBefore) {
        // If another QR code was already in review, or if that isn't known, the new one can't be told apart from it.
        if (wasInReviewBefore !== false) return 'unknown'
        return hasQrCodeInReview()
      },
    },
    async onRejected() {
      const qrCode = await loadQrCodeInReview().catch(() => undefined)
      if (qrCode) onAnotherCodeInReview(qrCode.url)
    },
    onSuccess,
  })
}
