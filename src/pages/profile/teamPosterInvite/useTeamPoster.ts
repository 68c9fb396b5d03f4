import { computed, ref, watch } from 'vue'
import { required } from '@/apis/http'
import type { ReferrerChoice, TeamPoster } from '@/apis/records/referral'
import { getColumnRelative, teamInvitePoster } from '@/apis/study'
import { write } from '@/features/referral/posters'
import { useAction, useCover, useRecord } from '@/habits'
import { toast } from '@/platform/feedback'
import { canvasToPng, loadPicture } from '@/services/pictures'
import { shorten } from '@/utils/shorten'

const WIDTH = 654
const HEIGHT = 920

async function draw({ sourcePicture = '', qrCode = '', recommend }: TeamPoster) {
  const [ground, code] = await Promise.all([loadPicture(sourcePicture), loadPicture(qrCode)])
  return canvasToPng(WIDTH, HEIGHT, (pen) => {
    pen.drawImage(ground, 0, 0, WIDTH, HEIGHT)
    pen.drawImage(code, 506, 788, 112, 112)
    write(pen, shorten(recommend, 13), 36, 836, 'bold 32px', '#333333')
    write(pen, '邀请您学习Velmora课程', 36, 878, '28px', '#777777')
  })
}

/** What the poster is for, and the poster once it is made. Type and column go by their places in the lists. */
export function useTeamPoster() {
  const cover = useCover()
  const groups = useRecord(async () => Array.from((await getColumnRelative()) ?? []))
  const typeAt = ref(0)
  const columnAt = ref(0)
  watch(typeAt, () => {
    columnAt.value = 0
  })
  const group = computed(() => groups.data.value?.[typeAt.value])
  const columns = computed(() => group.value?.columnList ?? [])
  const referrer = ref<ReferrerChoice>()
  const poster = ref('')

  async function make() {
    const column = columns.value.at(columnAt.value)
    if (!column) return toast('该类型暂无专栏')
    const asked = { type: group.value?.type, sourceId: column.sourceId, recommendId: referrer.value?.userId ?? '' }
    const parts = required(await teamInvitePoster(asked))
    try {
      poster.value = await draw(parts)
    } catch {
      toast('生成海报失败，请刷新重试')
    }
  }

  return { groups, typeAt, columns, columnAt, referrer, poster, generate: useAction(() => make().finally(cover())) }
}
