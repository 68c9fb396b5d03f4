import { ref } from 'vue'
import { required } from '@/apis/http'
import { posterQrCode } from '@/apis/member'
import { INVITATION, type RecommendColumn } from '@/apis/records/referral'
import { useAction, useCover } from '@/habits'
import { usePage } from '@/navigation'
import { toast } from '@/platform/feedback'
import { dropPoster, keepPoster } from '@/services/pictures'
import { drawPoster, invitationLink, isMembership } from './poster'

/** Makes a row's poster. It stands in `poster`, as a picture and as a file, until it is closed. */
export function useInvitation(promoter: () => number | undefined) {
  const page = usePage()
  const cover = useCover()
  const poster = ref<{ png: string; file: string }>()

  async function make(row: RecommendColumn) {
    const asked = isMembership(row) ? { type: INVITATION.VIP } : { type: INVITATION.COLUMN, columnId: row.columnId }
    const parts = required(await posterQrCode(asked))
    try {
      const png = await drawPoster(parts, invitationLink(row, promoter()))
      if (!page.view.gone) poster.value = { png, file: await keepPoster(png) }
    } catch {
      toast('生成海报失败，请重试')
    }
  }

  return {
    poster,
    invite: useAction((row: RecommendColumn) => make(row).finally(cover('加载中'))),
    close() {
      dropPoster()
      poster.value = undefined
    },
  }
}
