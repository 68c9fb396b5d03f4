/*
 * Tells whether a pop-up picture links anywhere, and opens its target.
 */
import type { PopupPicture } from '@/apis/records/home'
import { comingFrom, openHomeLink } from '@/services/homeLinks'
import { openQuickLink } from '@/services/links'

/**
 * Two separate numberings: `jump` is compared with the picture's `jumpType`, while `link` is the
 * `type` handed to `openQuickLink`.
 */
const MINI_PROGRAM = { jump: 2, link: 3 }

/** Whether a tap on the picture leads anywhere. */
export const leadsOn = ({ jumpType, jumpUrl }: PopupPicture) => jumpType === MINI_PROGRAM.jump || Boolean(jumpUrl)

export async function openPopupLink({ jumpType, jumpUrl: url = '', ...popup }: PopupPicture): Promise<void> {
  const entry = comingFrom('popup', { ...popup, url })
  if (jumpType === MINI_PROGRAM.jump) await openQuickLink({ ...entry, type: MINI_PROGRAM.link })
  else await openHomeLink(entry.url)
}
