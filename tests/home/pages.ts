/** The home tab, which `tests/everyPage` opens. */

import { definePages } from '../support/definePages.ts'

export default definePages([
  // The menu comes before the sections.
  { path: '/pages/index/Index', expectedText: /专栏课程.*今晚就能用的课/s },
])
