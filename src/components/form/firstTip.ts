import { nextTick } from 'vue'
import { scrollPageTo, type Page } from '@/navigation'

/** After a check of a long form: the tip that stopped it may stand out of sight, and the button would seem to do nothing. */
export async function showFirstTip(page: Page) {
  await nextTick()
  const row = page.scroller?.querySelector('[role=alert]')?.closest('.form-row')
  if (row) scrollPageTo(page, row)
}
