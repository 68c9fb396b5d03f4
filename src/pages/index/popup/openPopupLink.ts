import type { PopupPicture } from '@/apis/records/home'
import { addEntryScene, openHomeLink } from '@/services/homeLinks'
import { openQuickLink } from '@/services/links'

/** The `jumpType` of pictures that open a mini program, and the `type` of such links. */
const MINI_PROGRAM_JUMP_TYPE = 2
const MINI_PROGRAM_LINK_TYPE = 3

export const hasPopupLink = ({ jumpType, jumpUrl }: PopupPicture) =>
  jumpType === MINI_PROGRAM_JUMP_TYPE || Boolean(jumpUrl)

export async function openPopupLink({ jumpType, jumpUrl: url = '', ...popup }: PopupPicture): Promise<void> {
  const entry = addEntryScene('popup', { ...popup, url })
  if (jumpType === MINI_PROGRAM_JUMP_TYPE) await openQuickLink({ ...entry, type: MINI_PROGRAM_LINK_TYPE })
  else await openHomeLink(entry.url)
}
