/** The page of the live web app. Its script loads everything else. */

import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { html, type WebPage } from '../core/webPage'

export const roomPage: WebPage = {
  title: '直播间',
  script: readFileSync(join(import.meta.dirname, 'roomPage.script.js'), 'utf8'),
  body: html`<p class="card" role="status" style="position: sticky; top: 8px; z-index: 1">正在进入直播间…</p>
    <main style="display: grid; gap: 12px"></main>`,
}
