import { MINI_PROGRAM_JUMP_TYPE, MINI_PROGRAM_LINK_TYPE, type PopupPicture } from '@/apis/records/home'
import { addEntryScene, openHomeLink } from '@/services/homeLinks'
import { openQuickLink } from '@/services/links'

/** Whether a tap on the picture opens anything. Mini programs don't need a `jumpUrl`. */
export const hasPopupLink = ({ jumpType, jumpUrl }: PopupPicture) =>
  jumpType === MINI_PROGRAM_JUMP_TYPE || Boolean(jumpUrl)

/** Opens what a pop-up picture links to. */
export async function openPopupLink({ jumpType, jumpUrl: url = '', ...otherFields }: PopupPicture): Promise<void> {
  // If the link leads to a training, an order placed there will tell the server that the user came from a pop-up picture.
  const link = addEntryScene('popup', { ...otherFields, url })
  if (jumpType === MINI_PROGRAM_JUMP_TYPE) await openQuickLink({ ...link, type: MINI_PROGRAM_LINK_TYPE })
  else await openHomeLink(link.url)
}
