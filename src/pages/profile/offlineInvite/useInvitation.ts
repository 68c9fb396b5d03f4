import { computed, shallowRef, watch } from 'vue'
import { memberIndex } from '@/apis/account'
import { required } from '@/apis/http'
import { activityContentList, activityTypeList } from '@/apis/practice'
import type { MemberRecord } from '@/apis/records/account'
import { config } from '@/config'
import { invitationPath } from '@/features/tickets/invitation'
import { useAction, useRecord } from '@/habits'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { base64ToFile, releaseFile } from '@/platform/files'
import { storage } from '@/platform/storage'
import { canvasToPng } from '@/services/pictures'
import { drawQrCode } from '@/services/pictures/drawing'

const CODE = 'inviteQrcodeUrl'
const CODE_SIZE = 200

/** The member's number without its letter. */
async function promoterId(): Promise<string | undefined> {
  const known = storage.get<MemberRecord>('userInfos')?.userid ?? required(await memberIndex()).userinfo?.userid
  return known?.slice(1)
}

async function keepCode(link: string) {
  const old = storage.get<string>(CODE)
  if (old) releaseFile(old)
  storage.remove(CODE)
  const square = { x: 0, y: 0, size: CODE_SIZE }
  const png = await canvasToPng(CODE_SIZE, CODE_SIZE, (pen) => drawQrCode(pen, link, square, { margin: 4, level: 'L' }))
  storage.set(CODE, await base64ToFile(png, `invitation-${Date.now()}.png`))
}

/** What a poster invites to: a type and one of its contents, each by its place in the list. */
export function useInvitation() {
  const typeAt = shallowRef(0)
  const contentAt = shallowRef(0)
  const types = useRecord(async () => required(await activityTypeList()).typeList ?? [])
  const type = computed(() => types.data.value?.[typeAt.value])

  const contents = useRecord(
    async () => {
      const { typeId, strategyId } = type.value!
      return required(await activityContentList({ typeId, strategyId })).contentList ?? []
    },
    { now: false },
  )
  const content = computed(() => contents.data.value?.[contentAt.value])
  // Another type's content must never get into the link.
  watch(
    type,
    () => {
      contents.forget()
      contentAt.value = 0
      void contents.reload()
    },
    { flush: 'sync' },
  )

  const makePoster = useAction(async () => {
    const [chosenType, chosen] = [type.value, content.value]
    if (!chosenType || !chosen) return
    const promoteId = await promoterId()
    if (!promoteId) return toast('邀请人信息获取失败，请稍后再试')
    await keepCode(config.url + invitationPath(chosenType, chosen, promoteId))
    const { strategyId, typeId } = chosenType
    const { activityId, activityName } = chosen
    await push('pages/profile/invitePractical/InvitePractical', {
      type: chosen.type,
      strategyId,
      typeId,
      activityId,
      activityName,
    })
  })

  return { types, typeAt, contents, contentAt, content, makePoster }
}
