import { requireData } from '@/apis/http'
import { buyFreeVip } from '@/apis/membership'
import { useLoadingOverlay, useSubmission, type RequestState } from '@/composables'
import { toast } from '@/platform/feedback'
import { closePlayer } from '@/store/player'
import { wait } from '@/utils/wait'

const UPGRADE_TOAST_MS = 1500

/**
 * Returns a function that makes the user a member without a payment. The server allows this to users who own all the
 * columns that the membership includes. `isMember` says whether the page's record shows that the upgrade has succeeded.
 */
export function useFreeUpgrade<R>(
  request: Pick<RequestState<R>, 'reload'>,
  isMember: (record: R) => boolean | undefined,
) {
  const showLoadingOverlay = useLoadingOverlay()

  return useSubmission({
    verb: '升级',
    isIdempotent: true,
    async send(_: void, signal) {
      const closeLoadingOverlay = showLoadingOverlay('正在加载')
      try {
        return await buyFreeVip({}, { signal })
      } finally {
        closeLoadingOverlay()
      }
    },
    lostResponseCheck: { wasReceived: async () => isMember(requireData(await request.reload())) ?? 'unknown' },
    async onSuccess() {
      closePlayer() // It may be playing the sample of a lesson that is now available in full.
      toast('升级成功')
      await wait(UPGRADE_TOAST_MS)
      await request.reload()
    },
  })
}
