/**
 * The learning circle is where users write posts. The tab bar shows its tab only while the server has the circle open.
 */

import { getNavigationBar } from '@/apis/start'
import { CIRCLE_TAB_INDEX, setTabVisible } from '@/navigation'
import { defineStoredValue } from '@/platform/storedValue'

/** Whether the circle was open when the server last responded. */
const circleOpenFlag = defineStoredValue<boolean>('learningCircleOpen')

export function setCircleTabVisible(isVisible: boolean) {
  circleOpenFlag.set(isVisible)
  setTabVisible(CIRCLE_TAB_INDEX, isVisible)
}

/** Asks the server whether the circle is open, and shows or hides its tab. If that fails, the last response counts. */
export async function updateCircleTab(): Promise<void> {
  try {
    const navigationBar = await getNavigationBar()
    setCircleTabVisible(Boolean(navigationBar?.learningCircle))
  } catch {
    if (circleOpenFlag.get()) setTabVisible(CIRCLE_TAB_INDEX, true)
  }
}

// The platform's name for this function.
export { updateCircleTab as circleOpen }
