/*
 * Checks how long the object URL of a local file lives. The file belongs to the page on top when
 * it is created, or to an owner passed along, and its URL is revoked once that page is closed.
 */
import { expect, test, vi } from 'vitest'
import { COURSE, MESSAGES } from './pagePaths'
import { startPackagedApp } from './startPackagedApp'

test('a local file is released when the page on which it was created closes', async () => {
  const revokeObjectURL = vi.spyOn(URL, 'revokeObjectURL')
  const app = await startPackagedApp()
  const { createLocalFile } = await import('@/platform/files')
  await app.waitUntilStarted()
  await app.navigation.push(COURSE)
  const { path } = createLocalFile(new File(['x'], 'x.png'))

  // Another page on top only covers the course page, so the file must survive this.
  await app.navigation.push(MESSAGES)
  await app.navigation.back()
  expect(revokeObjectURL).not.toHaveBeenCalled()
  await app.navigation.back()
  expect(revokeObjectURL).toHaveBeenCalledExactlyOnceWith(path)
})

test('a local file is released immediately if its page has closed while the user was picking the file', async () => {
  const revokeObjectURL = vi.spyOn(URL, 'revokeObjectURL')
  const app = await startPackagedApp()
  const { createLocalFile, getFileOwner } = await import('@/platform/files')
  await app.waitUntilStarted()
  await app.navigation.push(COURSE)
  // Taken while the course page is still open; afterwards, the home page would be on top.
  const coursePage = getFileOwner()
  await app.navigation.back()
  const { path } = createLocalFile(new File(['x'], 'x.png'), coursePage)
  expect(revokeObjectURL).toHaveBeenCalledWith(path)
})
