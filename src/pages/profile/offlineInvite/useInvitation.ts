import { computed, shallowRef, watch } from 'vue'
import { memberIndex } from '@/apis/account'
import { requireData } from '@/apis/http'
import { activityContentList, activityTypeList } from '@/apis/practice'
import { useAction, useRequest } from '@/composables'
import { config } from '@/config'
import { buildInvitationRoute } from '@/features/tickets/invitation'
import { push } from '@/navigation'
import { toast } from '@/platform/feedback'
import { base64ToFile, releaseLocalFile } from '@/platform/files'
import { invitationQrCodeFile, ownMemberRecord } from '@/services/handovers'
import { canvasToPng } from '@/services/pictures'
import { drawQrCode } from '@/services/pictures/drawing'

/** The form in which the user chooses for which class to make an invitation poster. */
export function useInvitation() {
  /** The user chooses a type of class, and then one of its contents. Both are indexes in the server's lists. */
  const typeIndex = shallowRef(0)
  const contentIndex = shallowRef(0)

  const typesRequest = useRequest(async () => requireData(await activityTypeList()).typeList ?? [])
  const type = computed(() => typesRequest.data.value?.[typeIndex.value])
  const contentsRequest = useRequest(
    async () => {
      const { typeId, strategyId } = type.value!
      return requireData(await activityContentList({ typeId, strategyId })).contentList ?? []
    },
    { immediate: false },
  )
  const content = computed(() => contentsRequest.data.value?.[contentIndex.value])

  function reloadContents() {
    contentsRequest.reset()
    contentIndex.value = 0
    void contentsRequest.reload()
  }
  // In sync, so that a tap can't combine the new type with a content of the old one.
  watch(type, reloadContents, { flush: 'sync' })

  const makePoster = useAction(async () => {
    const chosenType = type.value
    const chosenContent = content.value
    if (!chosenType || !chosenContent) return
    const promoteId = await getOwnPromoteId()
    if (!promoteId) return toast('邀请人信息获取失败，请稍后再试')

    await storeQrCode(config.url + buildInvitationRoute(chosenType, chosenContent, promoteId))
    await push('pages/profile/invitePractical/InvitePractical', {
      type: chosenContent.type,
      strategyId: chosenType.strategyId,
      typeId: chosenType.typeId,
      activityId: chosenContent.activityId,
      activityName: chosenContent.activityName,
    })
  })

  return { typesRequest, typeIndex, contentsRequest, contentIndex, content, makePoster }
}

/** The user's id without the letter at its start. */
async function getOwnPromoteId(): Promise<string | undefined> {
  const storedId = ownMemberRecord.get()?.userid
  const userId = storedId ?? requireData(await memberIndex()).userinfo?.userid
  return userId?.slice(1)
}

const QR_CODE_SIZE = 200

/** Draws the QR code into a file, for the page that shows the poster. */
async function storeQrCode(link: string) {
  const oldFile = invitationQrCodeFile.take()
  if (oldFile) releaseLocalFile(oldFile)

  const square = { x: 0, y: 0, size: QR_CODE_SIZE }
  const png = await canvasToPng(QR_CODE_SIZE, QR_CODE_SIZE, (context) =>
    drawQrCode(context, link, square, { margin: 4, level: 'L' }),
  )
  invitationQrCodeFile.set(await base64ToFile(png, `invitation-${Date.now()}.png`))
}
