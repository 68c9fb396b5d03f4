import { ref } from 'vue'
import { requireData } from '@/apis/http'
import { posterQrCode } from '@/apis/member'
import { INVITATION, type RecommendColumn } from '@/apis/records/referral'
import { useAction, useLoadingOverlay } from '@/composables'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { clearPoster, storePoster } from '@/services/pictures'
import { drawPoster, buildInvitationUrl, isMembership } from './poster'

/** Creates posters that invite to the membership or to a column. `poster` is the one that is shown, until `close` is called. */
export function useInvitation(getPromoterId: () => number | undefined) {
  const page = usePage()
  const showLoadingOverlay = useLoadingOverlay()
  const poster = ref<{ png: string; file: string }>()

  async function createPoster(row: RecommendColumn) {
    const fields = isMembership(row) ? { type: INVITATION.VIP } : { type: INVITATION.COLUMN, columnId: row.columnId }
    const content = requireData(await posterQrCode(fields))
    try {
      const png = await drawPoster(content, buildInvitationUrl(row, getPromoterId()))
      if (!page.view.isClosed) poster.value = { png, file: await storePoster(png) }
    } catch {
      toast('生成海报失败，请重试')
    }
  }

  return {
    poster,
    invite: useAction((row: RecommendColumn) => createPoster(row).finally(showLoadingOverlay('加载中'))),
    close() {
      clearPoster()
      poster.value = undefined
    },
  }
}
