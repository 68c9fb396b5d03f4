import type { Plugin } from 'vite'

/** How the compiler of a `.vue` file imports each of its style blocks. */
const STYLE_IMPORT = /^import "(.+\?vue&type=style.*)&lang\.css";?$/gm

/**
 * A component's style travels in the file of its code. A file of its own would be one more request,
 * and a page waits for a dozen of them.
 */
export function stylesInCode(): Plugin {
  return {
    name: 'styles-in-code',
    apply: 'build',
    enforce: 'post',
    transform: {
      filter: { id: /\.vue$/ },
      handler(code) {
        let blocks = 0
        const body = code.replace(STYLE_IMPORT, (_, block: string) => {
          const name = `_style_${blocks++}`
          return `import ${name} from "${block}&inline&lang.css"; _adoptStyle(${name});`
        })
        if (blocks) return { code: `${body}\nimport { adoptStyle as _adoptStyle } from "@/app/styles";`, map: null }
      },
    },
  }
}
