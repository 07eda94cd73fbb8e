/** Words that the lessons use, with what they mean. */
export const glossary: Record<string, string> = {
  "Acute angle": "An angle that is smaller than a right angle: less than 90 degrees.",
  Area: "How much flat space a shape covers. We count it in squares.",
  Condensation: "Water vapour cools down and turns back into drops.",
  Degree: "The unit for angles. A full turn has 360 degrees.",
  Denominator: "The lower number of a fraction. It tells into how many equal parts the whole is cut.",
  Evaporation: "Water warms up and rises into the air as vapour.",
  Numerator: "The upper number of a fraction. It tells how many of the parts you have.",
  "Obtuse angle": "An angle between a right angle and a straight line: more than 90 degrees, less than 180.",
  Protractor: "A half circle with a scale, for measuring and drawing angles.",
  "Right angle": "A quarter turn: exactly 90 degrees, like the corner of a book.",
  Symmetry: "A shape is symmetric when one half is the mirror image of the other.",
};

/** First steps in the app. */
export const tips: Record<string, string> = {
  "Start learning": "Tap All Skills, choose a skill, then a sub-skill.",
  "See what is due": "My Activities lists all that your teacher has set.",
  "Learn offline": "Tap the arrow beside a sub-skill to download it.",
  "Ask a question": "Post it under Ask A Faculty, and a teacher will answer.",
};
