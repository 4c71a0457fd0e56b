/** A settings section in which the named fields always have a value. */
export type WithDefaults<Section, Field extends keyof Section = keyof Section> = Section &
  Required<Pick<Section, Field>>;
