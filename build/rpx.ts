import type { Plugin } from 'postcss'

/**
 * The app's style sheets use the unit `rpx`: the screen is always 750 rpx wide. Browsers don't know this unit, so the
 * build converts lengths to `rem`. `src/app/style.css` sets the root's font size, which is 1 rem, to 100 rpx.
 */
const RPX_PER_REM = 100

/** The components of Vant are designed for screens with a width of 375 px, which are 750 rpx. */
const RPX_PER_VANT_PX = 2

const RPX_LENGTH = /(-?[\d.]+)rpx\b/g
const PX_LENGTH = /(-?[\d.]+)px\b/g

/**
 * Converts `rpx` to `rem`. Also converts the `px` in Vant's style sheets, so that its components scale with the screen
 * as well.
 */
export function rpx(): Plugin {
  return {
    postcssPlugin: 'rpx',
    Declaration(node) {
      node.value = node.value.replace(RPX_LENGTH, (_, length: string) => toRem(Number(length)))
      const isVant = node.source?.input.file?.includes('node_modules/vant')
      if (isVant) node.value = node.value.replace(PX_LENGTH, convertVantLength)
    },
  }
}

/** Converts a length in Vant's style sheets to `rem`. Only thin lines keep their width of one pixel. */
function convertVantLength(original: string, length: string): string {
  const pixels = Number(length)
  return Math.abs(pixels) <= 1 ? original : toRem(pixels * RPX_PER_VANT_PX)
}

const toRem = (rpxLength: number) => `${Number((rpxLength / RPX_PER_REM).toFixed(5))}rem`
