import type { Plugin } from 'postcss'

/** One rem is 100 rpx: 750 rpx are the screen's width, and the root's font size follows the screen. */
const RPX_IN_REM = 100
/** The UI kit is drawn for a screen of 375 px, so one of its pixels is two rpx. */
const KIT_PX = 2

const short = (n: number) => String(Number(n.toFixed(5)))

/** Writes `rpx` as `rem`, and the UI kit's `px` too, so that both follow the same scale. Hairlines stay one pixel. */
export function rpx(): Plugin {
  return {
    postcssPlugin: 'rpx',
    Declaration(node) {
      const kit = node.source?.input.file?.includes('node_modules/vant')
      if (node.value.includes('rpx')) {
        node.value = node.value.replace(/(-?[\d.]+)rpx\b/g, (_, n: string) => `${short(Number(n) / RPX_IN_REM)}rem`)
      }
      if (kit && node.value.includes('px')) {
        node.value = node.value.replace(/(-?[\d.]+)px\b/g, (all, n: string) =>
          Math.abs(Number(n)) <= 1 ? all : `${short((Number(n) * KIT_PX) / RPX_IN_REM)}rem`,
        )
      }
    },
  }
}
