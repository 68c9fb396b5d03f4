import { nextTick } from 'vue'
import { scrollPageTo, type Page } from '@/navigation'

/**
 * Scrolls to the first `FormRow` that shows an error. Call it when the validation of a long form has failed: if the
 * error is outside the visible part of the page, the submit button seems to do nothing.
 */
export async function scrollToFirstError(page: Page) {
  await nextTick()
  const row = page.scroller?.querySelector('[role=alert]')?.closest('.form-row')
  if (row) scrollPageTo(page, row)
}
