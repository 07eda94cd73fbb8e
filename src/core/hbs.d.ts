/** A template; its import registers it under its file name. */
declare module "*.hbs" {}
