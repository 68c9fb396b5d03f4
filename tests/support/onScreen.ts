import type { Page } from '@playwright/test'

/** The page that the member sees; those below it stay in the document. */
export const onTop = (page: Page) => page.locator('.frame:not(.off)').last()
