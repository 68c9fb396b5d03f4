import { chromium } from '@playwright/test'

/** Starts Chromium, which draws the pictures of the videos. */
export const launchBrowser = () =>
  chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium', args: ['--no-sandbox'] })
