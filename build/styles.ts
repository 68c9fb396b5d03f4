import type { Plugin } from 'vite'

/** The import that the compiler creates for each style block of a `.vue` file. */
const STYLE_IMPORT = /^import "(.+\?vue&type=style.*)&lang\.css";?$/gm

/**
 * Puts the styles of each component into its JavaScript file, which adds them to the page with `adoptStyle`. By
 * default, they would be in CSS files, so every page would need up to a dozen more requests.
 */
export function stylesInCode(): Plugin {
  return {
    name: 'styles-in-code',
    apply: 'build',
    enforce: 'post',
    transform: {
      filter: { id: /\.vue$/ },
      handler(code) {
        let styleCount = 0
        const codeWithStyles = code.replace(STYLE_IMPORT, (_, styleBlock: string) => {
          const variable = `_style_${styleCount++}`
          return `import ${variable} from "${styleBlock}&inline&lang.css"; _adoptStyle(${variable});`
        })
        if (styleCount === 0) return undefined
        return { code: `${codeWithStyles}\nimport { adoptStyle as _adoptStyle } from "@/app/styles";`, map: null }
      },
    },
  }
}
