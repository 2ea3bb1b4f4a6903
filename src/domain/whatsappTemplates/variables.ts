/**
 * Matches variables, written as "$(name)" or "{{name}}". The length of names is limited: otherwise, a text with
 * thousands of "$(" would take very long to search.
 */
const variables = /\$\(([^)]{0,200})\)|\{\{([^}]{0,200})\}\}/g

const nameOf = (round?: string, curly?: string) => (round ?? curly ?? '').trim()

/** Rejects the special names of JavaScript objects, which could otherwise be read or changed through a template. */
export const isSafeVariableName = (name: string): boolean =>
  name !== '' && !['__proto__', 'prototype', 'constructor'].includes(name)

export const findTemplateVariables = (text: string): string[] =>
  Array.from(text.matchAll(variables), ([, round, curly]) => nameOf(round, curly)).filter(isSafeVariableName)

export type TemplateValues = Readonly<Record<string, string>>

/** Puts the values into the text. A variable without a value shows its name, so that the user notices the gap. */
export const fillTemplateVariables = (text: string, values: TemplateValues): string =>
  text
    .replace(variables, (_, round?: string, curly?: string) => {
      const name = nameOf(round, curly)
      return (Object.hasOwn(values, name) && values[name]) || name
    })
    .replace(/<br\s*(?:\/\s*)?>/gi, '\n')
