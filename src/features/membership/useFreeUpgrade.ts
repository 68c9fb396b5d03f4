import { buyFreeVip } from '@/apis/membership'
import { useLoadingOverlay, useSubmission, type RequestState } from '@/composables'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { closePlayer } from '@/store/player'
import { wait } from '@/utils/wait'

/**
 * Returns a function that makes the user a member without a payment. The server allows this to users who own all the
 * columns that the membership includes. `request` loads the record that the page shows, and `isMember` returns whether
 * the user is a member according to that record.
 */
export function useFreeUpgrade<PageRecord>(
  request: Pick<RequestState<PageRecord>, 'reload'>,
  isMember: (record: PageRecord) => boolean | undefined,
) {
  const showLoadingOverlay = useLoadingOverlay()

  return useSubmission({
    verb: '升级', // "Upgrade", for messages such as "还没有升级成功".
    isSafeToResend: true, // The server rejects the request if the user is already a member.
    async send(_noContent: void, signal) {
      const closeLoadingOverlay = showLoadingOverlay('正在加载')
      try {
        return await buyFreeVip({}, { signal })
      } finally {
        closeLoadingOverlay()
      }
    },
    // Without this check, a user whose upgrade has succeeded would try again, and be told that it was rejected.
    lostResponseCheck: {
      async wasReceived() {
        const record = await request.reload()
        if (!record) return 'unknown' // The request has failed.
        return isMember(record) ?? 'unknown'
      },
    },
    async onSuccess() {
      closePlayer() // It may be playing the sample of a lesson that is now available in full.
      toast('升级成功')
      await wait(MESSAGE_READING_MS) // The reload changes the page, so the user can read the message first.
      await request.reload()
    },
  })
}
