import { beforeEach, expect, test, vi } from 'vitest'
import { RequestError } from '@/apis/http'
import { usePictures, useVideo, type Media } from '@/components/form/media/useMedia'
import { isCameraAccessDenied } from '@/platform/camera'
import { dismissTopDialog, feedback } from '@/platform/feedback'
import { pickImages, pickVideo } from '@/platform/mediaPicker'
import { uploadAliOss } from '@/services/uploads'
import { requestPermissions } from '@/store/permissions'

vi.mock('@/platform/camera')
vi.mock('@/platform/mediaPicker')
vi.mock('@/services/uploads')
vi.mock(import('@/store/permissions'), async (real) => ({ ...(await real()), requestPermissions: vi.fn() }))

const MB = 1024 * 1024
const [CAMERA, ALBUM] = [0, 1]
const file =
  (name: string, size = 1) =>
  async () => ({ path: `blob:${name}`, name, size, type: '' })
const names = (media: Media) => media.files.value.map(({ name }) => name).join('')
const sent = () => vi.mocked(uploadAliOss).mock.calls.map(([{ path }]) => path.slice(-1))

async function add(media: Media, letters = '', source = ALBUM) {
  if (letters) vi.mocked(pickImages).mockResolvedValueOnce([...letters].map((letter) => file(letter)))
  const adding = media.add()
  await vi.waitFor(() => feedback.actionSheets[0].close(source), { interval: 1 })
  await adding
}

beforeEach(() => {
  vi.resetAllMocks()
  while (dismissTopDialog());
  vi.mocked(requestPermissions).mockResolvedValue(1)
  vi.mocked(uploadAliOss).mockImplementation(async ({ path }) => ({ success: true, data: `/${path.slice(-1)}` }))
})

test('a failed upload stops the row; the next try sends only what has no address, of what is picked now', async () => {
  const pictures = usePictures()
  await add(pictures, 'abcd')
  vi.mocked(uploadAliOss)
    .mockResolvedValueOnce({ success: true, data: '/a' })
    .mockResolvedValueOnce({ success: true, data: '/b' })
    .mockRejectedValueOnce(new RequestError('上传失败'))
  await expect(pictures.upload()).rejects.toThrow('上传失败')
  expect(sent()).toEqual(['a', 'b', 'c'])

  pictures.remove(pictures.items.value[0])
  await add(pictures, 'e')
  expect(await pictures.upload()).toEqual(['/b', '/c', '/d', '/e'])
  expect(sent().slice(3)).toEqual(['c', 'd', 'e'])
})

test('while one file is under way no other starts, and none is removed', async () => {
  const pictures = usePictures()
  await add(pictures, 'ab')
  let arrive = () => {}
  vi.mocked(uploadAliOss).mockReturnValueOnce(
    new Promise((done) => (arrive = () => done({ success: true, data: '/a' }))),
  )
  const both = Promise.all([pictures.upload(), pictures.upload()])
  pictures.remove(pictures.items.value[1])
  await new Promise((done) => setTimeout(done))
  expect([sent(), names(pictures)]).toEqual([['a'], 'ab'])

  arrive()
  expect((await both)[1]).toEqual(['/a', '/b'])
  expect(sent()).toEqual(['a', 'b'])
})

test('the picker is asked for the free places, and a tenth picture never comes in', async () => {
  const pictures = usePictures()
  await add(pictures, 'abcdefg')
  await add(pictures, 'hij')
  expect(pickImages).toHaveBeenLastCalledWith({ source: 'album', count: 2 })
  expect([names(pictures), pictures.remainingCount.value]).toEqual(['abcdefghi', 0])
})

test('a picture of 30 MB is too big, a video of 300 MB is not', async () => {
  const pictures = usePictures()
  vi.mocked(pickImages).mockResolvedValueOnce([file('a', 30 * MB), file('b')])
  await add(pictures)
  expect([names(pictures), feedback.toast?.text]).toEqual(['b', '单图大小不超过30M'])

  const video = useVideo()
  vi.mocked(pickVideo).mockResolvedValueOnce([file('v', 300 * MB + 1)])
  await add(video)
  expect([names(video), feedback.toast?.text]).toEqual(['', '视频大小不超过300M'])
  vi.mocked(pickVideo).mockResolvedValueOnce([file('w', 300 * MB)])
  await add(video)
  expect(names(video)).toBe('w')
})

test.each([
  ['the camera is refused', CAMERA, 0, undefined, []],
  ['the camera is shut off', CAMERA, 1, undefined, ['无法访问相机']],
  ['the album is refused', ALBUM, 0, undefined, []],
  ['the album is refused on a page with a notice', ALBUM, 0, '用于上传', ['无法访问相册']],
  ['the album is refused for good, which the request tells', ALBUM, -1, '用于上传', []],
] as const)('nothing is picked when %s', async (_why, source, answer, albumNotice, dialogs) => {
  vi.mocked(requestPermissions).mockResolvedValue(answer)
  vi.mocked(isCameraAccessDenied).mockResolvedValue(true)
  await add(usePictures({ albumDeniedMessage: albumNotice }), '', source)
  expect(pickImages).not.toHaveBeenCalled()
  expect(feedback.dialogs.map(({ title }) => title)).toEqual(dialogs)
})
